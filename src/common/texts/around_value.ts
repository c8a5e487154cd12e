/**
 * The text before a value that stands out. Some catalogues leave out the blank between them, which only Chinese does
 * without.
 */
export const beforeValue = (text: string) => text.replace(/(?<=[\p{L}\p{M},:៖])(?<!\p{Script=Han})$/u, ' ')

/** The text after a value: a mark that ends a sentence follows at once. */
export const afterValue = (text: string) => text.replace(/^\s+(?=[!.,?])/, '')

/** The text between two names or values. */
export const betweenValues = (text: string) => beforeValue(text).replace(/^(?=\p{L})(?!\p{Script=Han})/u, ' ')
