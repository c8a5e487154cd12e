import { BarcodeDetector, prepareZXingModule } from 'barcode-detector/ponyfill'
import engine from 'zxing-wasm/reader/zxing_reader.wasm?url'

/** Loads the scanner's engine from the app. By default, it would be loaded from another company's server. */
export const engineReady = prepareZXingModule({
  overrides: { locateFile: () => engine },
  fireImmediately: true,
})

const detector = new BarcodeDetector({ formats: ['qr_code'] })

export async function readCodes(picture: Blob | ImageData): Promise<string[]> {
  return (await detector.detect(picture)).map(({ rawValue }) => rawValue)
}
