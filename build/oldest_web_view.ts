import type { Plugin } from 'postcss'

const PROPERTIES = ['translate', 'rotate', 'scale']
const VALUES =
  /\b(color-mix|light-dark|linear|round|mod|rem|abs|sign|sin|cos|tan|pow|sqrt|hypot)\(|\d[sld]v[hw]\b/

/**
 * Ends the build at a declaration that the oldest supported web view (Chromium 102) doesn't know, unless an older one
 * for the same property stands before it. `.oxlintrc.json` does the same for scripts.
 */
export const oldestWebView: Plugin = {
  postcssPlugin: 'oldest-web-view',
  Rule(rule) {
    // If Chromium 102 doesn't know one selector of a list, it ignores the whole rule.
    if (rule.selectors.length > 1 && rule.selector.includes(':has('))
      throw rule.error('Chromium 102 does not know ":has": it needs a rule of its own')
  },
  Declaration(declaration) {
    const { prop, value } = declaration
    if (!PROPERTIES.includes(prop) && !VALUES.test(value)) return
    // Chromium 102 checks values with a variable too late: by then, it has replaced the older declaration.
    const mayHaveOlder = !value.includes('var(')
    for (let before = declaration.prev(); mayHaveOlder && before; before = before.prev())
      if (before.type === 'decl' && before.prop === prop) return
    throw declaration.error(`Chromium 102 does not know "${prop}: ${value}"`)
  },
}
