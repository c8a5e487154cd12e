const viewport = globalThis.document?.querySelector<HTMLMetaElement>('meta[name="viewport"]')
const settings = viewport?.content
let holds = 0

function update(change: number) {
  holds += change
  if (viewport) viewport.content = holds ? `${settings}, maximum-scale=1` : settings!
}

/** Zooms out, and keeps the player from zooming the app with two fingers until the returned function is called. */
export function preventZoom() {
  update(1)
  return () => update(-1)
}
