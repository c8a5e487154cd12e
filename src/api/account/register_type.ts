/** The registration forms. The values are the server's names for them. */
export enum RegisterType {
  /** Not known yet, because the site's configuration hasn't loaded. */
  noon = '',
  email = 'email',
  phone = 'mobile',
  /** Registration with a login id instead of an e-mail address or a phone number. */
  account = 'normal',
}
