/*
 * Checks the helpers that sort picture sources into types and build asset addresses and SVG text.
 * Each table pairs an input with its exact output; nothing is loaded or drawn.
 */
import { expect, test } from 'vitest'
import { assetUrl } from './asset_url'
import { svgDocument } from './icon_files'
import { ImagePath } from './image_path'
import { KxImageLoadingType, KxImageLoadingUtils } from './kx_image_loading_utils'

test.each<[source: string, type: keyof typeof KxImageLoadingType]>([
  ['https://a.test/x.svg', 'netUrlSvg'],
  ['http://a.test/x.png', 'netUrlPng'],
  ['https://a.test/x.jpeg', 'netUrlJpg'],
  ['https://a.test/x.gif', 'netUrlGif'],
  ['https://a.test/x.PNG', 'netOther'],
  ['https://a.test/x.png?size=2', 'netOther'],
  ['mdi:home', 'netSourceSvg'],
  ['assets/a:b.png', 'netSourceSvg'],
  ['assets/x.svg', 'localSvg'],
  ['assets/x.png', 'localPng'],
  ['assets/x.jpg', 'localJpg'],
  ['assets/x.gif', 'localGif'],
  ['assets/x', 'unknown'],
  ['', 'unknown'],
])('%j is %s', (source, type) => {
  expect(KxImageLoadingUtils.model(source)).toEqual({ type: KxImageLoadingType[type], source })
})

// Expected addresses begin with exactly one slash. In the last row the second one goes, because a
// browser would read //elsewhere.test as another host.
test.each([
  ['assets/images/a.png', '/assets/images/a.svg'],
  ['assets/coin/btc.svg', '/assets/coin/btc.svg'],
  ['assets/images/personal_center/money/btc.svg', '/assets/coin/btc.svg'],
  ['assets/images/personal_center/money/common_coin.svg', '/assets/common/default_coin.svg'],
  ['assets/lottie/win.json', '/assets/lottie/win.json'],
  ['//elsewhere.test/a.png', '/elsewhere.test/a.png'],
])('the package holds %s at %s', (key, address) => expect(assetUrl(key)).toBe(address))

test('an asset key is put together', () => {
  expect(ImagePath.getImage('bg.png')).toBe('assets/images/home/bg.png')
  expect(ImagePath.getImage('bg.png', { path: 'images/vip' })).toBe('assets/images/vip/bg.png')
})

// With a size of 0, the size comes from the body's rect, or stays 0.0 if there is none. Whole
// numbers get one decimal: 24 becomes 24.0.
test.each([
  [24, 20.5, '<path/>', 'width="24.0" height="20.5" viewBox="0 0 24.0 20.5"'],
  [0, 0, '<rect width="16" height="12.5"/>', 'width="16.0" height="12.5" viewBox="0 0 16.0 12.5"'],
  [0, 0, '<path/>', 'width="0.0" height="0.0" viewBox="0 0 0.0 0.0"'],
])('an icon of %d × %d around %s', (width, height, body, attributes) => {
  expect(svgDocument(body, width, height)).toBe(
    `<svg xmlns="http://www.w3.org/2000/svg" ${attributes}>\n  ${body}\n</svg>\n`,
  )
})
