import { cleanBody } from './html_cleaner'

const BLACK = /^(black|rgb\(0, 0, 0\)|rgba\(0, 0, 0, 0\.9+\))$/

/** Cleans the server's markup and makes it readable on dark pages. */
export class KxHtmlFormatUtil {
  /** Grey, where it was black or had no style. */
  static adjustHtmlStyles(html: string): string {
    const body = cleanBody(html)
    for (const element of body.querySelectorAll<HTMLElement>('*'))
      if (!element.hasAttribute('style') || BLACK.test(element.style.color))
        element.style.color = 'rgba(139, 152, 164, 1)'
    return body.outerHTML
  }

  /** White list items. */
  static adjustHtmlStylesLi(html: string): string {
    const body = cleanBody(html)
    for (const item of body.querySelectorAll('li')) item.setAttribute('style', 'color: white;')
    return body.outerHTML
  }
}
