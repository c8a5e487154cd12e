import type { Plugin } from 'postcss'

const PROPERTIES = ['translate', 'rotate', 'scale']
const VALUES =
  /\b(color-mix|light-dark|linear|round|mod|rem|abs|sign|sin|cos|tan|pow|sqrt|hypot)\(|\d[sld]v[hw]\b/

/**
 * Ends the build at a declaration that the oldest web view (Chromium 102) drops, unless an older one of the same
 * property stands before it. `.oxlintrc.json` does the same for scripts.
 */
export const oldestWebView: Plugin = {
  postcssPlugin: 'oldest-web-view',
  Rule(rule) {
    // It drops the whole list for one selector that it does not know.
    if (rule.selectors.length > 1 && rule.selector.includes(':has('))
      throw rule.error('Chromium 102 does not know ":has": it needs a rule of its own')
  },
  Declaration(declaration) {
    const { prop, value } = declaration
    if (!PROPERTIES.includes(prop) && !VALUES.test(value)) return
    // One with a variable is only dropped after it has displaced the older one.
    const mayHaveOlder = !value.includes('var(')
    for (let before = declaration.prev(); mayHaveOlder && before; before = before.prev())
      if (before.type === 'decl' && before.prop === prop) return
    throw declaration.error(`Chromium 102 does not know "${prop}: ${value}"`)
  },
}
