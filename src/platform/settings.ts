const env = import.meta.env
/** The operator's. A browser build talks to the address that it was loaded from; a package's own is the phone. */
const server = (env.VITE_SERVER || globalThis.location?.origin || '').replace(/\/+$/, '')

/** The settings of a build, each a variable of its environment. `README.md` lists them. */
export const settings = {
  server,
  applicationId: env.VITE_APPLICATION_ID || 'com.nimbra.game',
  /** Live chat, by tenant. */
  chat: { '10': env.VITE_CHAT_10 || '', '11': env.VITE_CHAT_11 || '' } as Record<string, string>,
  iconService: env.VITE_ICON_SERVICE || server,
  /** Where the logos of the game providers lie. */
  imageHost: env.VITE_IMAGE_HOST || server,
  /** The GIF search with its key, and where the pictures of that service lie. */
  gifService: env.VITE_GIF_SERVICE || `${server}/api/gifs`,
  gifKey: env.VITE_GIF_KEY || '',
  gifMedia: env.VITE_GIF_MEDIA || `${server}/api/gifs`,
  telegramLoginPage: env.VITE_TELEGRAM_LOGIN_PAGE || '',
}
