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

/** By the name of the camera's error. */
const MESSAGES: Record<string, string> = {
  NotAllowedError: 'Permission denied',
  NotFoundError: 'Scanning is unsupported on this device',
  NotSupportedError: 'Scanning is unsupported on this device',
}

/** Reads the first QR code that the camera or a picture of the gallery shows. */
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
    /** What the camera sees within the frame. */
    private readonly _see: () => ImageData | null,
    private readonly _close: (code?: string) => void,
  ) {
    super()
  }

  /** Why the camera shows nothing. */
  get error() {
    if (this._readerError) return { message: 'Controller not ready.', details: this._readerError.message }
    const { name, message } = this._cameraError ?? {}
    return name ? { message: MESSAGES[name] ?? 'Generic Error', details: message } : null
  }

  override async onInit() {
    EventBusUtils.listen({
      'app-onResume': () => this._follow(() => void this.start()),
      'app-onInactive': () => this._follow(() => this.stop()),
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

  /** The player's refusal holds until the page is opened again. */
  private _follow(change: () => void) {
    if (this._cameraError?.name !== 'NotAllowedError') return change()
    this.isNoPermission = true
    this.after(SNACK_BAR, () => (this.isNoPermission = false))
  }

  start() {
    this._isWanted = true
    // The question for the permission takes the focus from the app, and gives it back: it is asked but once.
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

  /** Without a code in the picture the page closes all the same. */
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
