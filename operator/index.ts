import type { IncomingMessage, Server, ServerResponse } from 'node:http'
import { join } from 'node:path'
import type { Duplex } from 'node:stream'
import { type PreviewServer, runnerImport, type ViteDevServer } from 'vite'

type Operator = typeof import('./main')

/**
 * Serves the stand-in for the operator's server on the app's own address. For development only, never part of the
 * app.
 */
export function operator() {
  let running: Promise<Operator>

  function load(folder: string) {
    const options = { configFile: false, logLevel: 'error' } as const
    running = runnerImport<Operator>(join(folder, 'main.ts'), options).then(({ module }) => module)
    // A failed load doesn't stop the development server: requests get a 500 until a changed file loads.
    running.catch(console.error)
  }

  function attach(server: ViteDevServer | PreviewServer) {
    const folder = join(server.config.root, 'operator')
    load(folder)
    server.middlewares.use(async (request: IncomingMessage, response: ServerResponse, next: () => void) => {
      // Shared links to a chat channel begin with `/home?kx_channel=…`. They get the app's only page.
      request.url = request.url?.replace(/^\/home(?=\?|$)/, '/')
      try {
        if (!(await (await running).answer(request, response))) next()
      } catch (error) {
        response.writeHead(500).end(String(error))
      }
    })
    const http = server.httpServer as Server | null
    http?.on('upgrade', async (request: IncomingMessage, socket: Duplex, head: Buffer) => {
      if (request.url?.startsWith('/api/websocket')) (await running).connect(request, socket, head)
    })
    return folder
  }

  return {
    name: 'operator',
    configureServer(server: ViteDevServer) {
      const folder = attach(server)
      server.watcher.on('all', (_event, file) => {
        if (file.startsWith(folder)) load(folder)
      })
    },
    configurePreviewServer: (server: PreviewServer) => void attach(server),
  }
}
