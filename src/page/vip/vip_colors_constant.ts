/** The colours of the VIP levels from 0 to 15. */
export const VipColorsConstant = {
  /** The background of the page, from top to bottom. */
  BgColors: [
    ['#2d3845', '#1d262f'],
    ['#2d3845', '#283c3c'],
    ['#243546', '#1d262f'],
    ['#2c2d48', '#1d262f'],
    ['#332d3f', '#1d262f'],
    ['#273a4e', '#1d262f'],
    ['#332e4e', '#1d262f'],
    ['#3c3339', '#1d262f'],
    ['#423b35', '#1d262f'],
    ['#2b2f51', '#1d262f'],
    ['#382f51', '#1d262f'],
    ['#402f47', '#1d262f'],
    ['#433d34', '#1d262f'],
    ['#40324e', '#1d262f'],
    ['#433132', '#1d262f'],
    ['#38264a', '#1d262f'],
  ],
  /** The filled part of a progress bar. */
  progeressColors: [
    ['#ffffff1a', '#ffffff1a'],
    ['#45c698', '#02e291'],
    ['#4590c6', '#02e2e2'],
    ['#5e46f3', '#9c60fd'],
    ['#c345c6', '#e20288'],
    ['#0291e2', '#8ad3ea'],
    ['#7856ff', '#5a40f7'],
    ['#fa654a', '#ffb682'],
    ['#c76731', '#f69056'],
    ['#454ac6', '#0284e2'],
    ['#665ebc', '#8875fa'],
    ['#a72d4a', '#ff3575'],
    ['#a7672d', '#ffa235'],
    ['#a333fa', '#6799fa'],
    ['#f44e46', '#ffef68'],
    ['#8c0694', '#f952a2', '#fad26b'],
  ],
  /** The level cards. They are slightly transparent. */
  cardBgColors: [
    ...Array<string>(5).fill('#1d262fbf'),
    '#282b32bf',
    '#231d2fbf',
    '#392b23bf',
    '#36291abf',
    '#1f374ebf',
    '#231e41bf',
    '#382233bf',
    '#3e3527bf',
    '#382b49bf',
    '#423229bf',
    '#211b2fbf',
  ],
  /** The titles of a level's benefits. */
  colorsList: [
    ['#f6f8f8', '#b4adb0'],
    ['#aafaad', '#46f9a3'],
    ['#aae2fa', '#aae2fa'],
    ['#b1aafa', '#645ae2'],
    ['#faaaf2', '#f946c7'],
    ['#aadefa', '#468ef9'],
    ['#ef9dff', '#b990e3', '#8b70fe'],
    ['#fabeaa', '#f95c46'],
    ['#fad6aa', '#ff892c'],
    ['#faccaa', '#468ef9'],
    ['#fef3b6', '#c4aafa', '#b486ff'],
    ['#faf2aa', '#f94691'],
    ['#fae4aa', '#f9c746'],
    ['#f9d246', '#a67cff', '#b546f9'],
    ['#ffea7c', '#f9d246', '#fa575a'],
    ['#fee5a5', '#c282ea', '#f946a7'],
  ],
} as const

export const HIGHEST_LEVEL = 15

/** The level whose pictures and colours are used. The server may add higher levels, which have none yet. */
export const drawnLevel = (level: number) => Math.min(Math.max(level, 0), HIGHEST_LEVEL)
