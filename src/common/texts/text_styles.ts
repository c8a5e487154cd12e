/** `colorLabel`, `colorSecondary` and `colorTertiary` follow the theme; `colorCustom` takes the view's `customColor`. */
export type KxTextColor = 'colorLabel' | 'colorSecondary' | 'colorTertiary' | 'colorCustom'

/** The number is the font size, in pixels on a 375 × 812 screen; scaled on others. */
export type KxTextSize = `size${10 | 11 | 12 | 13 | 14 | 15 | 16 | 17 | 18 | 20 | 24 | 28}`

export type KxTextWeight = `w${300 | 400 | 500 | 600 | 700 | 800}`

/** What made a form check its field: a tap on its button, the focus, or typing. */
export type KxTextFeildChangeSource = 'click' | 'focus' | 'input'

export type TextAlign = 'start' | 'center' | 'end'
