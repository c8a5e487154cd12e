const env = import.meta.env

/** The settings of a build, each a variable of its environment. `README.md` lists them. */
export const settings = {
  /** The operator's server. A browser build talks to the address that it was loaded from. */
  server: (env.VITE_SERVER || globalThis.location?.origin || '').replace(/\/+$/, ''),
  applicationId: env.VITE_APPLICATION_ID || 'com.nimbra.game',
  /** Live chat, by tenant. */
  chat: { '10': env.VITE_CHAT_10 || '', '11': env.VITE_CHAT_11 || '' } as Record<string, string>,
  iconService: env.VITE_ICON_SERVICE || globalThis.location?.origin || '',
  /** Where the logos of the game providers lie. */
  imageHost: env.VITE_IMAGE_HOST || env.VITE_SERVER || globalThis.location?.origin || '',
  /** The GIF search with its key, and where the pictures of that service lie. */
  gifService: env.VITE_GIF_SERVICE || `${globalThis.location?.origin ?? ''}/api/gifs`,
  gifKey: env.VITE_GIF_KEY || '',
  gifMedia: env.VITE_GIF_MEDIA || `${globalThis.location?.origin ?? ''}/api/gifs`,
  telegramLoginPage: env.VITE_TELEGRAM_LOGIN_PAGE || '',
}
