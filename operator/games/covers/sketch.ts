/** The colours of a gradient, with place in percent and opacity if needed: "#fff", "#f00 40", "#000 100 0". */
type Stops = string[]

const IDS = 'abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ'

/** Collects the gradients of an SVG picture, and gives them ids of one letter to keep it small. */
export class Sketch {
  private readonly gradients = new Map<string, string>()
  private names = 0

  name = () => IDS[this.names++]!

  private gradient(kind: string, rest: string, stops: Stops) {
    const marks = stops.map((stop, i) => {
      const [colour, place = Math.round((i * 100) / (stops.length - 1)), opacity] = stop.split(' ')
      return `<stop${+place ? ` offset="${+place / 100}"` : ''} stop-color="${colour}"${opacity ? ` stop-opacity="${opacity}"` : ''}/>`
    })
    const text = `${rest}>${marks.join('')}</${kind}>`
    let id = this.gradients.get(text)
    if (!id) {
      id = this.name()
      this.gradients.set(text, id)
    }
    return `url(#${id})`
  }

  /** A gradient from top to bottom. */
  down = (...stops: Stops) => this.gradient('linearGradient', ' x2="0" y2="1"', stops)
  /** A gradient from the top left to the bottom right. */
  slant = (...stops: Stops) => this.gradient('linearGradient', ' y2="1"', stops)
  across = (...stops: Stops) => this.gradient('linearGradient', '', stops)
  /** A gradient for a ball with light from above. */
  ball = (...stops: Stops) => this.gradient('radialGradient', ' cx=".4" cy=".28" r=".75"', stops)
  glow = (...stops: Stops) => this.gradient('radialGradient', '', stops)

  /** Draws something, and repeats it once for each of the transforms. */
  copies(drawing: string, ...transforms: string[]) {
    const id = this.name()
    return `<g id="${id}">${drawing}</g>${transforms.map((move) => `<use href="#${id}" transform="${move}"/>`).join('')}`
  }
  both = (rightHalf: string) => this.copies(rightHalf, 'scale(-1 1)')

  get defs() {
    return [...this.gradients]
      .map(([text, id]) => `<${/<\/(\w+)>$/.exec(text)![1]} id="${id}"${text}`)
      .join('')
  }
}

type Segment = [command: string, ...numbers: number[]]

export function segments(d: string): Segment[] {
  return [...d.matchAll(/([MLCQZ])([^MLCQZ]*)/g)].flatMap(([, command, text]) => {
    const numbers = (text!.match(/-?[\d.]+/g) ?? []).map(Number)
    const size = { M: 2, L: 2, C: 6, Q: 4 }[command!]
    if (!size) return [[command!] as Segment]
    return Array.from(
      { length: numbers.length / size },
      (_, i) => [command!, ...numbers.slice(i * size, (i + 1) * size)] as Segment,
    )
  })
}

const join = (numbers: number[]) => numbers.map((n, i) => (i && n >= 0 ? ` ${n}` : n)).join('')

/** Writes a path with as few characters as possible. `place` moves its points. */
export function write(path: Segment[], place = (x: number, y: number): [number, number] => [x, y]) {
  let text = ''
  let [x, y] = [0, 0]
  let last = ''
  for (const [command, ...numbers] of path) {
    if (command === 'Z') {
      text += 'z'
      last = ''
      continue
    }
    const points: number[] = []
    for (let i = 0; i < numbers.length; i += 2)
      points.push(...place(numbers[i]!, numbers[i + 1]!).map(Math.round))
    const [toX, toY] = points.slice(-2) as [number, number]
    if (command === 'M') {
      text += `M${join(points)}`
      last = ''
    } else {
      let steps = points.map((value, i) => value - (i % 2 ? y : x))
      let name = command.toLowerCase()
      if (name === 'l' && !steps[1]) [name, steps] = ['h', [steps[0]!]]
      else if (name === 'l' && !steps[0]) [name, steps] = ['v', [steps[1]!]]
      text += (name !== last ? name : steps[0]! < 0 ? '' : ' ') + join(steps)
      last = name
    }
    ;[x, y] = [toX, toY]
  }
  return text
}

/** Completes a symmetrical shape. `half` is the right side, drawn from top to bottom. */
export function whole(half: string) {
  const right = segments(half)
  const left = right.slice(1).map(([command, ...numbers], i): Segment => {
    const [startX, startY] = right[i]!.slice(-2) as [number, number]
    const back: number[] = []
    for (let k = numbers.length - 4; k >= 0; k -= 2) back.push(-numbers[k]!, numbers[k + 1]!)
    return [command, ...back, -startX, startY]
  })
  return write([...right, ...left.toReversed(), ['Z']])
}

export const INK = '#1c0f14'
/** Gives shapes a dark outline, so that they are visible on any background. */
export const inked = (shapes: string, width = 9) => `<g stroke="${INK}" stroke-width="${width}">${shapes}</g>`
export const fill = (colour: string, d: string, more = '') => `<path fill="${colour}" d="${d}"${more}/>`
export const line = (colour: string, width: number, d: string, more = '') =>
  `<path fill="none" stroke="${colour}" stroke-width="${width}" d="${d}"${more}/>`
export const disc = (colour: string, x: number, y: number, r: number, more = '') =>
  `<circle${x ? ` cx="${x}"` : ''}${y ? ` cy="${y}"` : ''} r="${r}" fill="${colour}"${more}/>`
export const oval = (colour: string, x: number, y: number, rx: number, ry: number, more = '') =>
  `<ellipse${x ? ` cx="${x}"` : ''}${y ? ` cy="${y}"` : ''} rx="${rx}" ry="${ry}" fill="${colour}"${more}/>`
export const turned = (angle: number, drawing: string) => `<g transform="rotate(${angle})">${drawing}</g>`
export const moved = (x: number, y: number, scale: number, drawing: string, angle = 0) =>
  `<g transform="translate(${x} ${y})${angle ? `rotate(${angle})` : ''}${scale === 1 ? '' : `scale(${scale})`}">${drawing}</g>`
/** A highlight on a shiny surface. */
export const shine = (x: number, y: number, rx: number, ry: number, angle = -30, opacity = 0.6) =>
  oval('#fff', 0, 0, rx, ry, ` opacity="${opacity}" transform="translate(${x} ${y})rotate(${angle})"`)

/** A star with so many `points`. `outer` and `inner` are the distances of its tips and notches from the middle. */
export function star(points: number, outer: number, inner: number, turn = 0, x = 0, y = 0) {
  let d = ''
  for (let i = 0; i < points * 2; i++) {
    const angle = (i * Math.PI) / points + (turn * Math.PI) / 180
    const radius = i % 2 ? inner : outer
    d += `${i ? 'L' : 'M'}${Math.round(x + Math.sin(angle) * radius)} ${Math.round(y - Math.cos(angle) * radius)}`
  }
  return write(segments(`${d}Z`))
}
