const frame = () => new Promise(requestAnimationFrame)

/** For tests: touches the top of `element`, and moves the finger to each of `heights`, in pixels below the top. */
export async function drag(element: Element, ...heights: number[]) {
  const { left, top } = element.getBoundingClientRect()
  const send = (type: string, y?: number) => {
    const touch = new Touch({ identifier: 1, target: element, clientX: left + 5, clientY: top + (y ?? 0) })
    const touches = y === undefined ? [] : [touch]
    element.dispatchEvent(new TouchEvent(type, { bubbles: true, cancelable: true, touches }))
  }
  send('touchstart', 0)
  for (const height of heights) {
    send('touchmove', height)
    await frame()
  }
  send('touchend')
}
