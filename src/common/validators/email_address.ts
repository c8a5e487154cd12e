/**
 * Tests only the form: a dotted or quoted name, then a domain or a bracketed IP address.
 */
const ADDRESS =
  /^([^<>()[\]\\.,;:\s@"]+(\.[^<>()[\]\\.,;:\s@"]+)*|".+")@(\[\d{1,3}(\.\d{1,3}){3}\]|([a-zA-Z\d-]+\.)+[a-zA-Z]{2,})$/

export const isEmailAddress = (text: string) => ADDRESS.test(text)
