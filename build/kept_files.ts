import type { Plugin } from 'vite'

/** How long browsers may store the files of each folder without asking again. */
const RULES = {
  // These files never change: new content gets a new file name.
  '/app/': 'public, max-age=31536000, immutable',
  // Players may see a changed picture ten minutes late.
  '/assets/': 'public, max-age=600, stale-while-revalidate=604800',
}

/**
 * Makes `npm start` send these rules, so that the app opens as fast as an installed package when a player comes back.
 */
export const keptFiles = (): Plugin => ({
  name: 'kept-files',
  configurePreviewServer({ middlewares }) {
    for (const [folder, rule] of Object.entries(RULES))
      middlewares.use(folder, (_request, response, next) => {
        const { writeHead } = response
        response.writeHead = ((status: number, headers: Record<string, string> = {}) =>
          writeHead.call(response, status, {
            ...headers,
            ...(status < 400 && { 'Cache-Control': rule }),
          })) as typeof writeHead
        next()
      })
  },
})
