import { isNative } from './native'
import { packageInfo } from './package_info'

/** Starts the camera at the back; asks the player for the permission where the system wants that. */
export async function openCamera(): Promise<MediaStream> {
  // A page of an unsafe address has no such thing.
  if (!navigator.mediaDevices) throw new DOMException('', 'NotSupportedError')
  return navigator.mediaDevices.getUserMedia({
    video: { facingMode: 'environment', width: { ideal: 1280 }, height: { ideal: 720 } },
  })
}

export function closeCamera(camera: MediaStream) {
  for (const track of camera.getTracks()) track.stop()
}

/** Tells whether the light is on afterwards: not every camera has one. */
export async function setTorch(camera: MediaStream, on: boolean): Promise<boolean> {
  const track = camera.getVideoTracks()[0]!
  await track.applyConstraints({ advanced: [{ torch: on } as MediaTrackConstraintSet] })
  return (track.getSettings() as { torch?: boolean }).torch === true
}

export type PictureSource = 'camera' | 'gallery'

/**
 * Has the player take a picture, or choose one of the gallery. Fails with a `NotAllowedError` when the camera may not be
 * used, and with a `NotFoundError` when there is none.
 */
export async function pickPicture(from: PictureSource = 'gallery'): Promise<File | null> {
  if (!isNative) return pickFile(from)
  const { Camera, CameraErrorCode, CameraResultType, CameraSource } = await import('@capacitor/camera')
  try {
    if (from === 'camera')
      // The newer `takePhoto` loses its photo when Android ends the app meanwhile.
      return await takeOver(
        await Camera.getPhoto({ source: CameraSource.Camera, resultType: CameraResultType.Uri }),
      )
    const { uri, webPath } = (await Camera.chooseFromGallery({})).results[0] ?? {}
    return await takeOver({ path: uri && `file://${encodeURI(uri)}`, webPath })
  } catch (error) {
    const { code, message = '' } = error as { code?: string; message?: string }
    if (code === CameraErrorCode.ChooseMediaCancelled || /cancelled/.test(message)) return null
    if (/denied access/.test(message)) throw new DOMException(message, 'NotAllowedError')
    if (/have a camera|camera activity/.test(message)) throw new DOMException(message, 'NotFoundError')
    throw error
  }
}

/** For a photo that was taken while Android had ended the app: it comes with the next start. */
export function onLatePhoto(use: (photo: File) => unknown) {
  if (!isNative) return
  void import('@capacitor/app').then(({ App }) =>
    App.addListener('appRestoredResult', async ({ pluginId, data }) => {
      const photo = pluginId === 'Camera' && data ? await takeOver(data) : null
      if (photo) await use(photo)
    }),
  )
}

/** Reads a picture, and removes the copy that the plugin has made of it. The player's own pictures stay. */
async function takeOver({ path = '', webPath }: { path?: string; webPath?: string }) {
  if (!webPath) return null
  const picture = await (await fetch(webPath)).blob()
  const { packageName } = await packageInfo()
  if (path.includes(`/${packageName}/`)) {
    const { Filesystem } = await import('@capacitor/filesystem')
    await Filesystem.deleteFile({ path }).catch((error: unknown) =>
      console.warn(`[WARNING] The copy of a picture stays on the phone: ${String(error)}`),
    )
  }
  return new File([picture], path.slice(path.lastIndexOf('/') + 1), { type: picture.type })
}

const pickFile = (from: PictureSource) =>
  new Promise<File | null>((done) => {
    const input = document.createElement('input')
    input.type = 'file'
    input.accept = 'image/*'
    if (from === 'camera') input.capture = 'environment'
    input.onchange = () => done(input.files?.[0] ?? null)
    input.oncancel = () => done(null)
    input.click()
  })
