import type { Plugin } from 'vite'

/** By folder: how browsers may keep its files, as a phone has them with its package. */
const RULES = {
  // Their names change with what they hold.
  '/app/': 'public, max-age=31536000, immutable',
  // A new drawing shows ten minutes later.
  '/assets/': 'public, max-age=600, stale-while-revalidate=604800',
}

/** `npm start` lets whoever comes back open pages without asking for their files again. */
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
