import { settings } from '@/platform/settings'
import { KxTheme } from '../theme/kx_theme'

export class ImageContant {
  /** The address of a game provider's logo, in the version for the app's dark or light background. */
  static imageUrl = (slug: string) =>
    `${settings.imageHost}/gameMakerLogo/${encodeURIComponent(slug)}-${KxTheme.isDark ? 'light' : 'dark'}.png`
}
