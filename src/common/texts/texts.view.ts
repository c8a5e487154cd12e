/*
 * Draws the text components in a real browser, since line clamping, direction, scrolling and text
 * widths only exist after layout. The tests read the computed styles and boxes of the first
 * element in each container, so a component's root has to be the element that clips, scrolls or
 * aligns.
 */
import { expect, test } from 'vitest'
import { render } from 'vitest-browser-vue'
import { setLocale } from '@/translation/message'
import EasyRichText from './easy_rich_text.vue'
import KxScrollableText from './kx_scrollable_text.vue'
import KxTextWidget from './kx_text_widget.vue'
import { getTextSize } from './text_size'

const long = 'A text that is much too long for a line of this screen. '.repeat(6)

test('a text keeps to its number of lines', async () => {
  const lines = async (maxLines: number | null) => {
    // With a line height of 1, a line is as high as the font size, so height divided by font size
    // gives the number of lines.
    const { container } = await render(KxTextWidget, {
      props: { text: long, maxLines },
      attrs: { style: 'line-height: 1' },
    })
    const text = container.firstElementChild!
    return Math.round(text.clientHeight / Number.parseFloat(getComputedStyle(text).fontSize))
  }
  expect([await lines(1), await lines(2)]).toEqual([1, 2])
  expect(await lines(null)).toBeGreaterThan(3)
})

test('a key follows the language; a name in another script keeps its own direction', async () => {
  // Both are drawn before the language changes, so they have to update by themselves.
  const key = await render(KxTextWidget, { props: { text: 'common_confirm' } })
  const name = await render(KxTextWidget, { props: { text: 'Gates of Fortune', textAlign: 'start' } })
  await setLocale('es', '')
  document.documentElement.dir = 'rtl'
  await expect.element(key.getByText('Confirmar')).toBeVisible()
  const { direction, textAlign } = getComputedStyle(name.container.firstElementChild!)
  // The name runs from left to right, yet "start" means the right edge, because the page decides
  // the alignment.
  expect([direction, textAlign]).toEqual(['ltr', 'right'])
  // The isolate marks around the Latin name hide it from the detection of the direction, so the
  // first Arabic letter decides.
  const news = await render(KxTextWidget, { props: { text: '\u2068Vera\u2069: الحساب جاهز' } })
  expect(getComputedStyle(news.container.firstElementChild!).direction).toBe('rtl')
  // Language and direction belong to the whole page and would carry over into the tests below.
  document.documentElement.dir = 'ltr'
  await setLocale('en', '')
})

test('a long message scrolls to its end within its box, a short one has nothing to scroll', async () => {
  const overflow = async (text: string) => {
    const { container } = await render(KxScrollableText, { props: { text } })
    container.style.height = '60px'
    const { scrollHeight, clientHeight } = container.firstElementChild!
    return scrollHeight - clientHeight
  }
  expect(await overflow('Short')).toBe(0)
  expect(await overflow(long)).toBeGreaterThan(20)
})

test('a rich text is cut after its lines', async () => {
  const { container } = await render(EasyRichText, { props: { text: long, patterns: [], maxLines: 2 } })
  const text = container.firstElementChild!
  expect(text.clientHeight).toBeCloseTo(2 * Number.parseFloat(getComputedStyle(text).lineHeight), 0)
})

test('the measured width is the drawn one', async () => {
  const style = { fontSize: 12, fontWeight: 700, letterSpacing: 1 }
  // `max-content` makes the box as wide as its text. The letter spacing adds 1 px for each of the
  // 9 characters.
  const { container } = await render(KxTextWidget, {
    props: { text: 'US$ 1,234', textWeight: 'w700' },
    attrs: { style: 'font-size: 12px; letter-spacing: 1px; width: max-content' },
  })
  expect(getTextSize('US$ 1,234', style)).toBeCloseTo(
    container.firstElementChild!.getBoundingClientRect().width,
    0,
  )
})
