import { settings } from '@/platform/settings'
import { KxTheme } from '../theme/kx_theme'

export class ImageContant {
  /** The address of a game provider's logo. On the app's dark background, the light version is used. */
  static imageUrl = (slug: string) =>
    `${settings.imageHost}/gameMakerLogo/${encodeURIComponent(slug)}-${KxTheme.isDark ? 'light' : 'dark'}.png`
}
