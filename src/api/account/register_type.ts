/** The registration forms, by the server's names. */
export enum RegisterType {
  /** Not known yet, because the site's configuration hasn't loaded. */
  noon = '',
  email = 'email',
  phone = 'mobile',
  /** With a login id, without an e-mail address or phone number. */
  account = 'normal',
}
