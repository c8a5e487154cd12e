/** Adds a space after the text before a highlighted value. Some translations lack this space; Chinese needs none. */
export const beforeValue = (text: string) => text.replace(/(?<=[\p{L}\p{M},:៖])(?<!\p{Script=Han})$/u, ' ')

/** Removes the space between a value and the "." or "!" after it. */
export const afterValue = (text: string) => text.replace(/^\s+(?=[!.,?])/, '')

/** Adds the missing spaces to a text between two names or values. */
export const betweenValues = (text: string) => beforeValue(text).replace(/^(?=\p{L})(?!\p{Script=Han})/u, ' ')
