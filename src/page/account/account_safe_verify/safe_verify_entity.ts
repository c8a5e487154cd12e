import { or, record, text, textForm } from '@/kernel/record'

/** A PNG in Base64. Some servers send it as a `data:` URL: its beginning is removed. */
const picture = (json: unknown, key: string) =>
  (textForm(json, key) ?? '').replaceAll('data:image/png;base64,', '')

/** A captcha: a picture with a gap (`image1`), and the puzzle piece that fits into it (`image2`). */
export class SafeVerifyEntity extends record({
  captchaId: or(text, ''),
  image1: picture,
  image2: picture,
}) {}
