/*
 * Chooses how to show a picture from the text of its source alone. `typeOf` sorts the source by
 * whether it is on the net, by a colon and by its ending, and `builder` renders the component or
 * element for that type. `model` returns the same type without rendering anything.
 */
import { type FunctionalComponent, h } from 'vue'
import { onServer } from '@/platform/address'
import { builtInAssetUrl } from './asset_url'
import FadingPicture from './fading_picture.vue'
import KxSvgNetworkPicture from './kx_svg_network_picture.vue'
import { KxSvgUtil } from './kx_svg_util'
import { type PictureSize, sizeStyle } from './net_picture'

export enum KxImageLoadingType {
  localPng,
  localJpg,
  localGif,
  localSvg,
  netUrlPng,
  netUrlJpg,
  netUrlGif,
  netUrlSvg,
  netSourceSvg,
  netOther,
  unknown,
}

export interface KxImageLoadingTypeModel {
  type: KxImageLoadingType
  source: string
}

const { localPng, localJpg, localGif, localSvg, netUrlPng, netUrlJpg, netUrlGif, netUrlSvg } =
  KxImageLoadingType
const ENDINGS: [endings: RegExp, onTheNet: KxImageLoadingType, builtIn: KxImageLoadingType][] = [
  [/\.svg$/, netUrlSvg, localSvg],
  [/\.png$/, netUrlPng, localPng],
  [/\.jpe?g$/, netUrlJpg, localJpg],
  [/\.gif$/, netUrlGif, localGif],
]

function typeOf(source: string) {
  const onTheNet = /^https?:\/\//.test(onServer(source))
  // Must come before the endings are compared: a source with a colon that isn't on the net counts
  // as an icon id, whatever its ending.
  if (!onTheNet && source.includes(':')) return KxImageLoadingType.netSourceSvg
  // The endings are matched in lower case at the very end of the source. On the net,
  // `logo.png?v=2` therefore becomes `netOther`, which the default case of `builder` still shows.
  const found = ENDINGS.find(([ending]) => ending.test(source))
  if (found) return found[onTheNet ? 1 : 2]
  return onTheNet ? KxImageLoadingType.netOther : KxImageLoadingType.unknown
}

export interface PictureProps extends PictureSize {
  /** An address, an asset key ("assets/…") or the id of an icon ("lucide:house"), as the server sends it. */
  source: string
  /** In milliseconds. */
  fadeInDuration?: number
}

const builder: FunctionalComponent<PictureProps> = ({ source, fadeInDuration = 500, ...size }) => {
  switch (typeOf(source)) {
    case KxImageLoadingType.unknown:
      // An empty box keeps the picture's place in the layout. It has to be a block, because width
      // and height have no effect on an inline `span`.
      return h('span', { style: [sizeStyle(size), { display: 'block' }] })
    case netUrlSvg:
      return h(KxSvgUtil.network, { source, ...size })
    case KxImageLoadingType.netSourceSvg:
      return h(KxSvgNetworkPicture, { source, width: size.width ?? 0, height: size.height ?? 0 })
    case localSvg:
      return h(KxSvgUtil.asset, { source, ...size })
    case localPng:
    case localJpg:
    case localGif:
      // Uses the picture that is built into the app, even if a downloaded update has replaced it.
      return h('img', { src: builtInAssetUrl(source), style: sizeStyle(size), alt: '' })
    default:
      return h(FadingPicture, { source, fadeInDuration, ...size })
  }
}
// Vue converts names only for declared props: without this list, `fade-in-duration` in a template
// would not arrive as `fadeInDuration`.
builder.props = ['source', 'fadeInDuration', 'width', 'height', 'fit']

export const KxImageLoadingUtils = {
  model: (source: string): KxImageLoadingTypeModel => ({ type: typeOf(source), source }),
  /** Shows a picture from any source: `<KxImageLoadingUtils.builder :source="logo" :width="w(120)" />`. */
  builder,
}
