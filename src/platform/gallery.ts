import { registerPlugin } from '@capacitor/core'
import { dataUrl } from './files'
import { isNative } from './native'

const ALBUM = 'Kelvo'

// Returns the module, not the plugin in it. The plugin seems to have a method `then()`, so `await` would never end.
const plugin = () => import('@capacitor-community/media')

/** Returns whether the app may add pictures to the photo gallery. The system may ask the player for permission. */
export async function mayAddPictures(): Promise<boolean> {
  if (!isNative) return true
  // Creating the album asks for the permission. Other errors don't matter: usually the album exists already.
  return (await plugin()).Media.createAlbum({ name: ALBUM }).then(
    () => true,
    (error: { code?: string }) => error.code !== 'accessDenied',
  )
}

/** Adds a picture to the gallery, or to the downloads in a browser. Returns whether that worked. */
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

/** Opens the app's page in the system's settings, where the player can grant permissions. */
export async function openAppSettings() {
  if (!isNative) return
  await registerPlugin<AppSettings>('AppSettings')
    .open()
    .catch(async () => {
      // Without the app's own native code, only the settings' list of all apps can be opened.
      const { AppLauncher } = await import('@capacitor/app-launcher')
      await AppLauncher.openUrl({ url: 'android.settings.APPLICATION_SETTINGS' })
    })
}
