const names = [
  'gradientLight',
  'gradientMain',
  'gradientDark',
  'accentLight',
  'accent',
  'accentDark',
  'disabled',
  'divider',
  'faintShade',
  'background1',
  'background2',
  'background3',
  'background4',
  'mask',
  'textPrimary',
  'textSecondary',
  'textTertiary',
  'textGrey',
  'blue',
  'orange',
  'red',
  'redDark',
  'surfaceDark',
  'goldGradient',
] as const

export type KxColors = Readonly<Record<(typeof names)[number], string>>

const property = (name: string) => `var(--${name.replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`)})`

export class KxTheme {
  /** The palette for colours that code hands on; `application/style.css` holds the values. */
  static readonly currentColors = Object.fromEntries(names.map((name) => [name, property(name)])) as KxColors
}
