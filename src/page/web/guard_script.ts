// Sent to pages as text, so each function uses nothing from outside itself.

function holdBack() {
  window.onerror = (message) => {
    console.log('JS Error Ignored:', message)
    return true
  }
  for (const name of ['requestFullscreen', 'webkitRequestFullscreen', 'webkitRequestFullScreen'])
    Object.defineProperty(Element.prototype, name, { value: () => {} })
  document.addEventListener('fullscreenchange', () => {
    if (document.fullscreenElement) void document.exitFullscreen()
  })
}

function fitToWidth() {
  document.addEventListener('DOMContentLoaded', () => {
    const viewport = document.createElement('meta')
    viewport.name = 'viewport'
    viewport.content = 'width=device-width, initial-scale=1.0'
    document.head.append(viewport)
  })
}

/** Keeps a page's errors to itself, and the page out of full screen. */
export const guardScript = (fitWidth: boolean) =>
  (fitWidth ? [holdBack, fitToWidth] : [holdBack]).map((script) => `(${script})();`).join('')
