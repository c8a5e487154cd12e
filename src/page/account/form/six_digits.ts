import { plainText } from '@/common/parsing/plain_text'
import type { Filter } from '@/kernel/text_field'

/** Keeps the first six digits of a one-time code. Pasted codes may contain blanks or hyphens. */
export const sixDigits: Filter = (next) => plainText(next).replace(/\D/g, '').slice(0, 6)
