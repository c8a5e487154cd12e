import { registerPlugin } from '@capacitor/core'
import { dataUrl } from './files'
import { isNative } from './native'

const ALBUM = 'Kelvo'

// Plugins answer to every name, also to `then`: only their module can be awaited.
const plugin = () => import('@capacitor-community/media')

/** Whether the app may add pictures to the photo gallery; asks the player where the system wants that. */
export async function mayAddPictures(): Promise<boolean> {
  if (!isNative) return true
  // The call asks for the permission that it needs. That the album is there already is an error, too.
  return (await plugin()).Media.createAlbum({ name: ALBUM }).then(
    () => true,
    (error: { code?: string }) => error.code !== 'accessDenied',
  )
}

/** Adds a picture; a browser puts it with the downloads. Tells whether the gallery took it. */
export async function addToGallery(picture: Blob, name: string): Promise<boolean> {
  if (!isNative) {
    const link = document.createElement('a')
    link.href = URL.createObjectURL(picture)
    link.download = `${name}.png`
    link.click()
    setTimeout(() => URL.revokeObjectURL(link.href), 60_000)
    return true
  }
  const path = await dataUrl(picture)
  const { Media: media } = await plugin()
  const albums = await media.getAlbumsPath()
  return media.savePhoto({ path, fileName: name, albumIdentifier: `${albums.path}/${ALBUM}` }).then(
    () => true,
    () => false,
  )
}

interface AppSettings {
  open(): Promise<void>
}

/** The app's page in the system's settings, where the player can grant a permission. */
export async function openAppSettings() {
  if (!isNative) return
  await registerPlugin<AppSettings>('AppSettings')
    .open()
    .catch(async () => {
      // A package without the native side gets as far as the list of apps.
      const { AppLauncher } = await import('@capacitor/app-launcher')
      await AppLauncher.openUrl({ url: 'android.settings.APPLICATION_SETTINGS' })
    })
}
