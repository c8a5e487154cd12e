import { cleanBody } from './html_cleaner'

const BLACK = /^(black|rgb\(0, 0, 0\)|rgba\(0, 0, 0, 0\.9+\))$/

/** Cleans HTML from the server and makes it readable on a dark background. */
export class KxHtmlFormatUtil {
  /** Makes text grey that is black or has no style. */
  static adjustHtmlStyles(html: string): string {
    const body = cleanBody(html)
    for (const element of body.querySelectorAll<HTMLElement>('*'))
      if (!element.hasAttribute('style') || BLACK.test(element.style.color))
        element.style.color = 'rgba(139, 152, 164, 1)'
    return body.outerHTML
  }

  /** Makes list items white. */
  static adjustHtmlStylesLi(html: string): string {
    const body = cleanBody(html)
    for (const item of body.querySelectorAll('li')) item.setAttribute('style', 'color: white;')
    return body.outerHTML
  }
}
