import { KxSharedPrefsUtil } from '@/kernel/preferences'

const dark = {
  gradientLight: 'linear-gradient(#35e8a7, #68d3ad)',
  gradientMain: 'linear-gradient(#02e291, #45c698)',
  gradientDark: 'linear-gradient(#03b574, #34a07a)',
  goldGradient: 'linear-gradient(#ffe794, #f4ca59, #cf9545)',
  accentLight: '#6ad1ad',
  accent: '#45c698',
  accentDark: '#379e7a',
  accentBright: '#02e291',
  accentVivid: '#20c68b',
  // For semi-transparent colours: `rgb(var(--accent-rgb) / 10%)`.
  accentRgb: '69 198 152',
  accentBrightRgb: '2 226 145',
  accentVividRgb: '32 198 139',
  disabled: '#ffffff33',
  divider: '#ffffff19',
  faintShade: '#00000019',
  background1: '#181f25',
  background2: '#1d262f',
  background3: '#2a3641',
  background4: '#42586b',
  mask: '#00000099',
  textPrimary: '#fff',
  textSecondary: '#ffffff99',
  textTertiary: '#ffffff4c',
  textGrey: '#8b98a4',
  blue: '#0090ff',
  orange: '#f78a3c',
  red: '#fb4a6a',
  redDark: '#c93b55',
  surfaceDark: '#2a3540',
}

export type KxColors = Readonly<typeof dark>

const light: KxColors = {
  ...dark,
  goldGradient: 'linear-gradient(#f3aa5c, #ffda7b, #a96b30)',
  disabled: '#00000033',
  divider: '#00000019',
  background1: '#fff',
  background2: '#f8f8f8',
  background3: '#f1f1f1',
  background4: '#e2e2e2',
  mask: '#00000019',
  textPrimary: '#000',
  textSecondary: '#00000099',
  textTertiary: '#0000004c',
}

/** The CSS variable of a colour: `--text-primary` for `textPrimary`. */
export const colorProperty = (name: string) =>
  `--${name.replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`)}`

export class KxTheme {
  /** These colours must be equal to those at the top of `application/style.css`. */
  static readonly darkColors: KxColors = dark
  static readonly lightColors = light
  /** For colours that are set by code; they are always those of the dark theme. Styles use CSS variables instead. */
  static readonly currentColors = KxTheme.darkColors

  static changeTheme(colors: KxColors) {
    for (const [name, color] of Object.entries(colors))
      document.documentElement.style.setProperty(colorProperty(name), color)
  }

  /** The app is dark, unless another theme has been saved. */
  static get isDark() {
    return (KxSharedPrefsUtil.getString('theme_mode') ?? 'darkTheme') === 'darkTheme'
  }

  static getSavedAndSetTheme() {
    if (!KxTheme.isDark) KxTheme.changeTheme(KxTheme.lightColors)
  }
}
