import { Controller } from '@/kernel/controller'
import { EventBusUtils } from '@/kernel/event_bus'
import { logger, LogLevel } from '@/kernel/logger'
import { oneAtATime } from '@/kernel/requests'
import { closeCamera, openCamera, pickPicture, setTorch } from '@/platform/camera'

declare module '@/kernel/locator' {
  interface Controllers {
    QRViewScanController: QRViewScanController
  }
}

const LOOK_EVERY = 150
const SNACK_BAR = 4000

/** The messages for errors of the camera, by their names. */
const MESSAGES: Record<string, string> = {
  NotAllowedError: 'Permission denied',
  NotFoundError: 'Scanning is unsupported on this device',
  NotSupportedError: 'Scanning is unsupported on this device',
}

/** Scans a QR code with the camera, or reads it from a picture in the gallery. */
export class QRViewScanController extends Controller {
  camera: MediaStream | null = null
  isTorchOn = false
  isNoPermission = false

  private readonly _reader = import('./read_codes')
  private readonly _opening = oneAtATime()
  private readonly _reading = oneAtATime()
  private _cameraError: Error | null = null
  private _readerError: Error | null = null
  private _isWanted = false
  private _canReturn = true

  constructor(
    /** Returns the part of the camera's picture that is inside the frame. */
    private readonly _see: () => ImageData | null,
    private readonly _close: (code?: string) => void,
  ) {
    super()
  }

  /** Why the camera shows no picture; `null` if there is no error. */
  get error() {
    if (this._readerError) return { message: 'Controller not ready.', details: this._readerError.message }
    const { name, message } = this._cameraError ?? {}
    return name ? { message: MESSAGES[name] ?? 'Generic Error', details: message } : null
  }

  override async onInit() {
    EventBusUtils.listen({
      'app-onResume': () => this._switchCamera(() => void this.start()),
      'app-onInactive': () => this._switchCamera(() => this.stop()),
    })
    void this.start()
    try {
      const { engineReady } = await this._reader
      await engineReady
      this.every(LOOK_EVERY, () => void this._reading(() => this._look()))
    } catch (error) {
      this._readerError = error as Error
    }
  }

  override onClose() {
    this.stop()
  }

  /**
   * Starts or stops the camera when the app comes to the front or leaves it. If the player has denied the camera, a
   * message says so instead.
   */
  private _switchCamera(change: () => void) {
    if (this._cameraError?.name !== 'NotAllowedError') return change()
    this.isNoPermission = true
    this.after(SNACK_BAR, () => (this.isNoPermission = false))
  }

  start() {
    this._isWanted = true
    // One request at a time: Android's question for the permission sends the app to the background and back. That
    // calls `start()` again.
    return this._opening(async () => {
      if (this.camera) return
      try {
        const camera = await openCamera()
        if (this._isWanted) this.camera = camera
        else closeCamera(camera)
        this._cameraError = null
      } catch (error) {
        this._cameraError = error as DOMException
      }
    })
  }

  stop() {
    this._isWanted = this.isTorchOn = false
    if (this.camera) closeCamera(this.camera)
    this.camera = null
  }

  async toggleTorch() {
    if (this.camera) this.isTorchOn = await setTorch(this.camera, !this.isTorchOn).catch(() => false)
  }

  private async _look() {
    const picture = this.camera && this._see()
    if (!picture) return
    const [code] = await (await this._reader).readCodes(picture)
    if (code !== undefined) this._return(code)
  }

  /** Reads the code from a picture in the gallery. The page closes even if the picture has no code. */
  async analyzeImageFromFile() {
    try {
      const picture = await pickPicture()
      if (picture) this._return((await (await this._reader).readCodes(picture))[0])
    } catch (error) {
      logger.log(LogLevel.w, `No picture to read: ${String(error)}`)
    }
  }

  private _return(code?: string) {
    if (!this._canReturn || this.isClosed) return
    this._canReturn = false
    this._close(code)
  }
}
