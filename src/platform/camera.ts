import { isNative } from './native'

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

/** Has the player choose a picture of the gallery. */
export async function pickPicture(): Promise<Blob | null> {
  if (!isNative) return pickFile()
  const { Camera, CameraErrorCode } = await import('@capacitor/camera')
  try {
    const { results } = await Camera.chooseFromGallery({})
    return results[0]?.webPath ? await (await fetch(results[0].webPath)).blob() : null
  } catch (error) {
    if ((error as { code?: string }).code === CameraErrorCode.ChooseMediaCancelled) return null
    throw error
  }
}

const pickFile = () =>
  new Promise<File | null>((done) => {
    const input = document.createElement('input')
    input.type = 'file'
    input.accept = 'image/*'
    input.onchange = () => done(input.files?.[0] ?? null)
    input.oncancel = () => done(null)
    input.click()
  })
