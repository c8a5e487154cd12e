import { isNative } from './native'
import { packageInfo } from './package_info'

/** Starts the rear camera. The system may ask the player for permission. */
export async function openCamera(): Promise<MediaStream> {
  // Browsers offer no camera to pages that were loaded over plain http.
  if (!navigator.mediaDevices) throw new DOMException('', 'NotSupportedError')
  return navigator.mediaDevices.getUserMedia({
    video: { facingMode: 'environment', width: { ideal: 1280 }, height: { ideal: 720 } },
  })
}

export function closeCamera(camera: MediaStream) {
  for (const track of camera.getTracks()) track.stop()
}

/** Switches the camera's light. Returns whether it is on afterwards, because not every camera has one. */
export async function setTorch(camera: MediaStream, on: boolean): Promise<boolean> {
  const track = camera.getVideoTracks()[0]!
  await track.applyConstraints({ advanced: [{ torch: on } as MediaTrackConstraintSet] })
  return (track.getSettings() as { torch?: boolean }).torch === true
}

export type PictureSource = 'camera' | 'gallery'

/**
 * Lets the player take a picture or choose one from the gallery; `null` if he cancels. Throws a `NotAllowedError` if
 * the app may not use the camera, and a `NotFoundError` if there is none.
 */
export async function pickPicture(from: PictureSource = 'gallery'): Promise<File | null> {
  if (!isNative) return pickFile(from)
  const { Camera, CameraErrorCode, CameraResultType, CameraSource } = await import('@capacitor/camera')
  try {
    if (from === 'camera')
      // The newer `takePhoto()` loses the photo if Android closes the app while the camera is open.
      return await readPicture(
        await Camera.getPhoto({ source: CameraSource.Camera, resultType: CameraResultType.Uri }),
      )
    const { uri, webPath } = (await Camera.chooseFromGallery({})).results[0] ?? {}
    return await readPicture({ path: uri && `file://${encodeURI(uri)}`, webPath })
  } catch (error) {
    const { code, message = '' } = error as { code?: string; message?: string }
    if (code === CameraErrorCode.ChooseMediaCancelled || /cancelled/.test(message)) return null
    if (/denied access/.test(message)) throw new DOMException(message, 'NotAllowedError')
    if (/have a camera|camera activity/.test(message)) throw new DOMException(message, 'NotFoundError')
    throw error
  }
}

/**
 * Calls `use` with a photo if Android had closed the app while the player took it. The photo arrives at the next
 * start.
 */
export function onLatePhoto(use: (photo: File) => unknown) {
  if (!isNative) return
  void import('@capacitor/app').then(({ App }) =>
    App.addListener('appRestoredResult', async ({ pluginId, data }) => {
      const photo = pluginId === 'Camera' && data ? await readPicture(data) : null
      if (photo) await use(photo)
    }),
  )
}

/** Reads a picture and deletes the copy that the plugin has made. The player's own file stays. */
async function readPicture({ path = '', webPath }: { path?: string; webPath?: string }) {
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
