import createPurifier from 'dompurify'

// This file adds 10 KB to a download, so it must not be part of the app's first load. `HtmlText` loads it when
// needed; only pages that are loaded on demand may import it.

const purifier = createPurifier(window)

const TAGS =
  'p br hr div span font b strong i em u s small sub sup h1 h2 h3 h4 h5 h6 ul ol li dl dt dd ' +
  'blockquote pre code table caption thead tbody tfoot tr th td img'
const ATTRIBUTES = 'style color dir colspan rowspan src alt width height'
const STYLES = [
  'color',
  'background-color',
  'font-size',
  'font-style',
  'font-weight',
  'text-align',
  'text-decoration-line',
]

purifier.addHook('afterSanitizeAttributes', (element) => {
  if (!(element instanceof HTMLElement)) return
  const kept = STYLES.map((name) => [name, element.style.getPropertyValue(name)] as const)
    .filter(([, value]) => value && value !== 'initial')
    .map(([name, value]) => `${name}: ${value};`)
  if (kept.length) element.setAttribute('style', kept.join(' '))
  else element.removeAttribute('style')
})

/** Keeps only formatting and pictures: no scripts, links, frames, forms or positioned elements. */
export const cleanBody = (html: string): HTMLElement =>
  purifier.sanitize(html, {
    ALLOWED_TAGS: TAGS.split(' '),
    ALLOWED_ATTR: ATTRIBUTES.split(' '),
    ALLOWED_URI_REGEXP: /^https:/i,
    ALLOW_ARIA_ATTR: false,
    ALLOW_DATA_ATTR: false,
    RETURN_DOM: true,
  }) as HTMLElement

export const cleanHtml = (html: string): string => cleanBody(html).innerHTML
