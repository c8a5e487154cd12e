import { type FunctionalComponent, h } from 'vue'
import { assetUrl } from './asset_url'
import FadingPicture from './fading_picture.vue'
import { type PictureSize, sizeStyle } from './net_picture'

export interface AssetProps extends PictureSize {
  /** An asset key: "assets/…". */
  source: string
  /** The asset to show if `source` can't be loaded. */
  placeholder?: string
}

const asset: FunctionalComponent<AssetProps> = ({ source, placeholder, ...size }) =>
  h('img', {
    src: assetUrl(source),
    style: sizeStyle(size),
    alt: '',
    onError(event: Event) {
      const instead = placeholder && assetUrl(placeholder)
      const image = event.target as HTMLImageElement
      if (instead && image.getAttribute('src') !== instead) image.src = instead
    },
  })
asset.props = ['source', 'placeholder', 'width', 'height', 'fit']

const network: FunctionalComponent<PictureSize & { source: string }> = ({ source, ...size }) =>
  h(FadingPicture, { source, fadeInDuration: 0, ...size })
network.props = ['source', 'width', 'height', 'fit']

/** Shows SVG pictures, always in an `img`: scripts in an SVG from outside can't run there. */
export const KxSvgUtil = { asset, network }
