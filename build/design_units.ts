import type { Plugin } from 'postcss'

/** `w(12)`, `h(12)`, `r(12)` and `sp(12)` in a style sheet are lengths of the 375 × 812 design. */
export const designUnits: Plugin = {
  postcssPlugin: 'design-units',
  Declaration(declaration) {
    declaration.value = declaration.value.replace(
      /(?<![\w-])(w|h|r|sp)\((-?[\d.]+)\)/g,
      (_, unit: string, length: string) => (length === '0' ? '0px' : `calc(${length} * var(--${unit}))`),
    )
  },
}
