import { reactive } from 'vue'

const DESIGN = { width: 375, height: 812 }
const LARGEST_TEXT_SCALE = 1.352

/** The screen as the design sees it: the on-screen keyboard does not change it. */
export const screen = reactive({
  width: DESIGN.width,
  height: DESIGN.height,
  /** How much of the height the on-screen keyboard covers. */
  keyboard: 0,
  statusBarHeight: 0,
  bottomBarHeight: 0,
  /** The device's own text size. */
  textScale: 1,
})

const units = { w: 1, h: 1, r: 1, sp: 1 }

/** Lengths of the 375 × 812 design on this screen, the same as `w(…)`, `h(…)`, `r(…)` and `sp(…)` in style sheets. */
export const w = (length: number) => length * (screen.width, units.w)
export const h = (length: number) => length * (screen.height, units.h)
export const r = (length: number) => length * (screen.width, screen.height, units.r)
export const sp = (length: number) => length * (screen.width, screen.textScale, units.sp)

function measure() {
  const { innerWidth, innerHeight } = window
  const root = document.documentElement.style
  screen.height = innerWidth === screen.width ? Math.max(screen.height, innerHeight) : innerHeight
  screen.width = innerWidth
  screen.keyboard = screen.height - innerHeight

  const turned = innerWidth > screen.height
  units.w = innerWidth / (turned ? DESIGN.height : DESIGN.width)
  units.h = screen.height / (turned ? DESIGN.width : DESIGN.height)
  units.r = Math.min(units.w, units.h)
  units.sp = units.w * Math.min(screen.textScale, LARGEST_TEXT_SCALE)
  for (const [name, length] of Object.entries(units)) root.setProperty(`--${name}`, `${length}px`)
  root.setProperty('--screen-height', `${screen.height}px`)
  root.setProperty('--keyboard', `${screen.keyboard}px`)

  const safe = getComputedStyle(document.documentElement)
  screen.statusBarHeight = Number.parseFloat(safe.getPropertyValue('padding-top')) || 0
  screen.bottomBarHeight = Number.parseFloat(safe.getPropertyValue('padding-bottom')) || 0

  if (screen.keyboard) document.activeElement?.scrollIntoView({ block: 'nearest' })
}

/** Keeps the lengths true while the screen turns and the keyboard comes and goes. */
export function followScreen(textScale = 1) {
  screen.textScale = textScale
  screen.width = 0
  measure()
  addEventListener('resize', measure)
}

export function hideKeyboard() {
  const active = document.activeElement
  if (active instanceof HTMLElement) active.blur()
}
