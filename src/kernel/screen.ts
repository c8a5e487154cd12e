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

const units = reactive({ w: 1, h: 1, r: 1, sp: 1 })

/** Lengths of the 375 × 812 design on this screen, the same as `w(…)`, `h(…)`, `r(…)` and `sp(…)` in style sheets. */
export const w = (length: number) => length * units.w
export const h = (length: number) => length * units.h
export const r = (length: number) => length * units.r
export const sp = (length: number) => length * units.sp

function measure() {
  // In the window of a desktop browser the app is a column as wide as a phone.
  const width = document.body.clientWidth
  screen.height = width === screen.width ? Math.max(screen.height, innerHeight) : innerHeight
  screen.width = width
  screen.keyboard = screen.height - innerHeight

  const turned = width > screen.height
  units.w = width / (turned ? DESIGN.height : DESIGN.width)
  units.h = screen.height / (turned ? DESIGN.width : DESIGN.height)
  units.r = Math.min(units.w, units.h)
  units.sp = units.w * Math.min(screen.textScale, LARGEST_TEXT_SCALE)
  const root = document.documentElement.style
  for (const [name, length] of Object.entries(units)) root.setProperty(`--${name}`, `${length}px`)
  root.setProperty('--screen-height', `${screen.height}px`)
  root.setProperty('--keyboard', `${screen.keyboard}px`)

  const safe = getComputedStyle(document.documentElement)
  screen.statusBarHeight = Number.parseFloat(safe.getPropertyValue('padding-top')) || 0
  screen.bottomBarHeight = Number.parseFloat(safe.getPropertyValue('padding-bottom')) || 0

  if (screen.keyboard) document.activeElement?.scrollIntoView({ block: 'nearest' })
}

/** Where an element stands on the screen: how far its start lies from the start, and its top from the top. */
export function placeOf(element: Element) {
  const [box, all] = [element.getBoundingClientRect(), document.body.getBoundingClientRect()]
  const rightToLeft = document.documentElement.dir === 'rtl'
  return { start: rightToLeft ? all.right - box.right : box.left - all.left, top: box.top }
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
