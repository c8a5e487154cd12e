/** The forms, under the server's names for them. */
export enum RegisterType {
  /** The site has not told yet what it offers. */
  noon = '',
  email = 'email',
  phone = 'mobile',
  /** By login id. */
  account = 'normal',
}
