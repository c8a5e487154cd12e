// These functions are sent to web pages as text, so they can't use anything from outside themselves.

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

/**
 * A script for pages of other websites. It suppresses their errors, and keeps them from going full screen. With
 * `fitWidth`, it also fits them to the width of the screen.
 */
export const guardScript = (fitWidth: boolean) =>
  (fitWidth ? [holdBack, fitToWidth] : [holdBack]).map((script) => `(${script})();`).join('')
