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
  const { Camera, CameraErrorCode } = await import('@capacitor/camera')
  try {
    const picked =
      from === 'camera' ? await Camera.takePhoto({}) : (await Camera.chooseFromGallery({})).results[0]
    return picked ? await takeOver(picked) : null
  } catch (error) {
    const { code, message } = error as { code?: string; message?: string }
    if (code === CameraErrorCode.ChooseMediaCancelled || code === CameraErrorCode.TakePhotoCancelled)
      return null
    if (code === CameraErrorCode.CameraPermissionDenied) throw new DOMException(message, 'NotAllowedError')
    if (code === CameraErrorCode.NoCameraAvailable) throw new DOMException(message, 'NotFoundError')
    throw error
  }
}

/** Reads a picture, and removes the copy that the plugin has made of it. The player's own pictures stay. */
async function takeOver({ uri = '', webPath }: { uri?: string; webPath?: string }) {
  if (!webPath) return null
  const picture = await (await fetch(webPath)).blob()
  const { packageName } = await packageInfo()
  if (uri.includes(`/${packageName}/`)) {
    const { Filesystem } = await import('@capacitor/filesystem')
    await Filesystem.deleteFile({ path: `file://${encodeURI(uri)}` }).catch((error: unknown) =>
      console.warn(`[WARNING] The copy of a picture stays on the phone: ${String(error)}`),
    )
  }
  return new File([picture], uri.slice(uri.lastIndexOf('/') + 1), { type: picture.type })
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
