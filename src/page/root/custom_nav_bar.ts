/** The bottom bar's upper edge as an SVG path: a line at y = 18 to x = `end`, with a half circle in the middle. */
const edge = (width: number, end: number) => {
  const middle = width / 2
  return `H${middle - 26}A26 26 0 0 1 ${middle} 0A26 26 0 0 1 ${middle + 26} 18H${end}`
}

export class CustomNavBarClipper {
  static getClip = (width: number, height: number) =>
    `M0 28Q0 18 10 18${edge(width, width - 10)}Q${width} 18 ${width} 28V${height}H0Z`
}

export class CustomNavBarShadowPainter {
  static getPath = (width: number) => `M0 18${edge(width, width)}`
}
