import { or, record, text, textForm } from '@/kernel/record'

/** Reads a PNG in Base64. Some servers send it as a `data:` URL, whose prefix is removed. */
const picture = (json: unknown, key: string) =>
  (textForm(json, key) ?? '').replaceAll('data:image/png;base64,', '')

/** A captcha: a picture with a gap (`image1`), and the puzzle piece that fits into it (`image2`). */
export class SafeVerifyEntity extends record({
  captchaId: or(text, ''),
  image1: picture,
  image2: picture,
}) {}
