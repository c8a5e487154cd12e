import { settings } from '@/platform/settings'
import { KxTheme } from '../theme/kx_theme'

export class ImageContant {
  /** The logo of a game provider, drawn for the app's background. */
  static imageUrl = (slug: string) =>
    `${settings.imageHost}/gameMakerLogo/${encodeURIComponent(slug)}-${KxTheme.isDark ? 'light' : 'dark'}.png`
}
