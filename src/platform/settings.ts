const env = import.meta.env
/**
 * The address of the operator's server. In a browser, the default is the address that the app was loaded from. An
 * Android package is loaded from the phone itself, so its build has to set the server.
 */
const server = (env.VITE_SERVER || globalThis.location?.origin || '').replace(/\/+$/, '')

/** The settings of a build, taken from environment variables. `README.md` lists them. */
export const settings = {
  server,
  applicationId: env.VITE_APPLICATION_ID || 'com.nimbra.game',
  /** The address of the live-support chat, by tenant. */
  chat: { '10': env.VITE_CHAT_10 || '', '11': env.VITE_CHAT_11 || '' } as Record<string, string>,
  iconService: env.VITE_ICON_SERVICE || server,
  /** The server with the logos of game providers. */
  imageHost: env.VITE_IMAGE_HOST || server,
  /** The GIF search, its key, and the server with its pictures. */
  gifService: env.VITE_GIF_SERVICE || `${server}/api/gifs`,
  gifKey: env.VITE_GIF_KEY || '',
  gifMedia: env.VITE_GIF_MEDIA || `${server}/api/gifs`,
  telegramLoginPage: env.VITE_TELEGRAM_LOGIN_PAGE || '',
}
