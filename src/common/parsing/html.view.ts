/*
 * Checks in a browser how HTML is cleaned, recoloured and shown. The tables pair an input with its
 * expected output and are compared as a whole, so a failure shows every wrong pair at once.
 */
import { expect, it } from 'vitest'
import { render } from 'vitest-browser-vue'
import { escapeHtml } from './escape_html'
import { cleanHtml } from './html_cleaner'
import HtmlText from './html_text.vue'
import { KxHtmlFormatUtil } from './kx_html_format_util'

it('lets formatting pass and nothing that acts', () => {
  // Colours come back in rgb form because the cleaner writes the styles anew from what the browser
  // has parsed.
  const cases: Record<string, string> = {
    '<b>Ana</b> won <span style="color: #20C68B;">₱50</span><br>':
      '<b>Ana</b> won <span style="color: rgb(32, 198, 139);">₱50</span><br>',
    '<p style="font-size: 12px; position: fixed; inset: 0">a</p>': '<p style="font-size: 12px;">a</p>',
    '<p style="background: url(https://x.test/a.png)">a</p>': '<p>a</p>',
    '<img src="https://x.test/a.png" onerror="alert(1)">': '<img src="https://x.test/a.png">',
    '<img src="javascript:alert(1)">': '<img>',
    '<script>alert(1)</script>a<iframe src="https://x.test"></iframe>': 'a',
    '<a href="https://x.test" onclick="alert(1)">here</a>': 'here',
    '<form action="/x"><input name="password">a</form>': 'a',
    '<svg><style><img src=x onerror=alert(1)></style></svg>b': '<img>b',
    'a < b & c': 'a &lt; b &amp; c',
  }
  expect(Object.fromEntries(Object.keys(cases).map((html) => [html, cleanHtml(html)]))).toEqual(cases)
  // The quotes were escaped too, but inside text the browser writes them back plain.
  expect(cleanHtml(escapeHtml('<b>"A" & \'B\'</b>'))).toBe('&lt;b&gt;"A" &amp; \'B\'&lt;/b&gt;')
})

it('turns black and unstyled text grey, and leaves every other colour', () => {
  const grey = 'color: rgb(139, 152, 164);'
  // Text that has a style but no colour, such as only a font size, is left as it is.
  const cases: Record<string, string> = {
    '<p>a</p>': `<p style="${grey}">a</p>`,
    '<p style="COLOR:#000">a</p>': `<p style="${grey}">a</p>`,
    '<p style="color: rgba(0,0,0,.99)">a</p>': `<p style="${grey}">a</p>`,
    '<p style="color:#000080">a</p>': '<p style="color: rgb(0, 0, 128);">a</p>',
    '<p style="background-color: black">a</p>': '<p style="background-color: black;">a</p>',
    '<p style="font-size: 12px">a</p>': '<p style="font-size: 12px;">a</p>',
  }
  // Cuts off the opening and closing body tags, which are 6 and 7 characters long.
  const restyled = Object.keys(cases).map((html) => [
    html,
    KxHtmlFormatUtil.adjustHtmlStyles(html).slice(6, -7),
  ])
  expect(Object.fromEntries(restyled)).toEqual(cases)
  // The whole style of an item is replaced, and the cleaner has already dropped the click handler.
  expect(KxHtmlFormatUtil.adjustHtmlStylesLi('<ul><li style="color: red" onclick="x()">a</li></ul>')).toBe(
    '<body><ul><li style="color: white;">a</li></ul></body>',
  )
})

it('shows the words at once and their formatting as soon as the cleaner is there', async () => {
  const view = await render(HtmlText, { props: { html: '<b>Ana</b> won<script>1</script>' } })
  // Only the bold element holds exactly this text, so this waits for the formatting, and the
  // checks below need no wait.
  await expect.element(view.getByText('Ana', { exact: true })).toBeVisible()
  expect(view.container.querySelector('b')?.textContent).toBe('Ana')
  expect(view.container.querySelector('script')).toBeNull()
})
