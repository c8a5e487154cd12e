import type { Plugin } from 'postcss'

const PROPERTIES = ['translate', 'rotate', 'scale']
const VALUES =
  /\b(color-mix|light-dark|linear|round|mod|rem|abs|sign|sin|cos|tan|pow|sqrt|hypot)\(|\d[sld]v[hw]\b/

/**
 * Tells of declarations that the oldest web view (Chromium 102) drops, unless an older one of the same property
 * stands before them. `.oxlintrc.json` does the same for scripts.
 */
export const oldestWebView: Plugin = {
  postcssPlugin: 'oldest-web-view',
  Declaration(declaration, { result }) {
    const { prop, value } = declaration
    if (!PROPERTIES.includes(prop) && !VALUES.test(value)) return
    for (let before = declaration.prev(); before; before = before.prev())
      if (before.type === 'decl' && before.prop === prop) return
    declaration.warn(result, `Chromium 102 does not know "${prop}: ${value}"`)
  },
}
