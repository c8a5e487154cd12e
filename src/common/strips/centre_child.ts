/** Scrolls a strip sideways until the child stands in its middle, or as near to it as the strip goes. */
export function centreChild(strip: Element, child: Element, behavior: ScrollBehavior = 'smooth') {
  const [around, own] = [strip, child].map((element) => element.getBoundingClientRect()) as [DOMRect, DOMRect]
  strip.scrollBy({ left: own.left + own.width / 2 - (around.left + around.width / 2), behavior })
}
