import { reactive } from 'vue'
import { isTouchDevice } from '@/platform/touch_device'

const DESIGN = { width: 375, height: 812 }
const LARGEST_TEXT_SCALE = 1.352
/** From this window size on, the app is shown as a column as wide as a phone. */
const LARGER = { width: 520, height: 450 }
const COLUMN = { least: 360, most: 450 }

/** The size of the area that the app fills. `height` includes what the on-screen keyboard covers. */
export const screen = reactive({
  width: DESIGN.width,
  height: DESIGN.height,
  /** How much of the height the on-screen keyboard covers. */
  keyboard: 0,
  statusBarHeight: 0,
  bottomBarHeight: 0,
  /** The text size that is set on the device; 1 is the default. */
  textScale: 1,
})

const units = reactive({ w: 1, h: 1, r: 1, sp: 1 })
let windowWidth = 0

/** These four functions convert lengths of the design, which is made for a 375 × 812 screen, to pixels. */
export const w = (length: number) => length * units.w
export const h = (length: number) => length * units.h
export const r = (length: number) => length * units.r
export const sp = (length: number) => length * units.sp

function measure() {
  const root = document.documentElement
  const { clientWidth } = root
  // On a touch device, the on-screen keyboard changes the window's height, but not its width.
  const mayBeKeyboard = clientWidth === windowWidth && isTouchDevice()
  windowWidth = clientWidth
  screen.height = mayBeKeyboard ? Math.max(screen.height, innerHeight) : innerHeight
  screen.keyboard = screen.height - innerHeight

  const isColumn = clientWidth >= LARGER.width && screen.height >= LARGER.height
  const asPhone = (screen.height * DESIGN.width) / DESIGN.height
  const width = isColumn ? Math.min(Math.max(asPhone, COLUMN.least), COLUMN.most) : clientWidth
  screen.width = width
  root.classList.toggle('column', isColumn)

  const turned = width > screen.height
  units.w = width / (turned ? DESIGN.height : DESIGN.width)
  units.h = screen.height / (turned ? DESIGN.width : DESIGN.height)
  units.r = Math.min(units.w, units.h)
  units.sp = units.w * Math.min(screen.textScale, LARGEST_TEXT_SCALE)
  const lengths = {
    ...units,
    'screen-width': width,
    'screen-height': screen.height,
    keyboard: screen.keyboard,
    // The space on each side of the app in a large window. Negative, so that `inset: 0 var(--beside)` covers it, too.
    beside: (width - clientWidth) / 2,
  }
  for (const [name, length] of Object.entries(lengths)) root.style.setProperty(`--${name}`, `${length}px`)

  const safe = getComputedStyle(root)
  screen.statusBarHeight = Number.parseFloat(safe.getPropertyValue('padding-top')) || 0
  screen.bottomBarHeight = Number.parseFloat(safe.getPropertyValue('padding-bottom')) || 0

  if (screen.keyboard) document.activeElement?.scrollIntoView({ block: 'nearest' })
}

/** The distance of an element from the top and from the left edge of the app; from the right edge in Arabic. */
export function placeOf(element: Element) {
  const [box, all] = [element.getBoundingClientRect(), document.body.getBoundingClientRect()]
  const rightToLeft = document.documentElement.dir === 'rtl'
  return { start: rightToLeft ? all.right - box.right : box.left - all.left, top: box.top }
}

/** Measures the screen, now and whenever the window's size changes. */
export function followScreen(textScale = 1) {
  screen.textScale = textScale
  windowWidth = 0
  measure()
  addEventListener('resize', measure)
}

export function hideKeyboard() {
  const active = document.activeElement
  if (active instanceof HTMLElement) active.blur()
}
