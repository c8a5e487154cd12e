import { plainText } from '@/common/parsing/plain_text'
import type { Filter } from '@/kernel/text_field'

/** What one-time codes are made of; a pasted one may have gaps. */
export const sixDigits: Filter = (next) => plainText(next).replace(/\D/g, '').slice(0, 6)
