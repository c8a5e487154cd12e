import { or, record, text, textForm } from '@/kernel/record'

/** A PNG in Base64; some servers send it as a data address. */
const picture = (json: unknown, key: string) =>
  (textForm(json, key) ?? '').replaceAll('data:image/png;base64,', '')

/** A puzzle: the picture with its gap, and the piece, which is as high as the picture. */
export class SafeVerifyEntity extends record({
  captchaId: or(text, ''),
  image1: picture,
  image2: picture,
}) {}
