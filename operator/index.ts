import type { IncomingMessage, Server, ServerResponse } from 'node:http'
import type { Duplex } from 'node:stream'
import { fileURLToPath } from 'node:url'
import { type PreviewServer, runnerImport, type ViteDevServer } from 'vite'

type Operator = typeof import('./main')

const folder = fileURLToPath(new URL('./operator', import.meta.url)).replace(
  /operator\/operator$/,
  'operator',
)

/** Serves the stand-in operator on the app's own address. It is a tool for development, never part of the app. */
export function operator() {
  let running: Promise<Operator> | undefined
  const load = () =>
    (running = runnerImport<Operator>(`${folder}/main.ts`, { configFile: false, logLevel: 'error' }).then(
      ({ module }) => module,
    ))

  function attach(server: ViteDevServer | PreviewServer) {
    void load()
    server.middlewares.use((request: IncomingMessage, response: ServerResponse, next: () => void) => {
      running!.then(
        async (module) => (await module.answer(request, response)) || next(),
        (error) => {
          console.error(error)
          response.writeHead(500).end(String(error))
        },
      )
    })
    const http = server.httpServer as Server | null
    http?.on('upgrade', (request: IncomingMessage, socket: Duplex, head: Buffer) => {
      if (request.url?.startsWith('/api/websocket'))
        void running!.then((module) => module.connect(request, socket, head))
    })
  }

  return {
    name: 'operator',
    configureServer(server: ViteDevServer) {
      attach(server)
      server.watcher.add(folder)
      server.watcher.on('change', (file) => {
        if (file.startsWith(folder)) void load()
      })
    },
    configurePreviewServer: attach,
  }
}
