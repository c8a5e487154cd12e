import { rmSync } from 'node:fs'
import type { AddressInfo } from 'node:net'
import { build, preview } from 'vite'
import type { TestProject } from 'vitest/node'

declare module 'vitest' {
  export interface ProvidedContext {
    app: string
  }
}

/** Builds the app as players get it, and serves it with the stand-in operator on a free port. */
export default async function setup({ provide }: TestProject) {
  const outDir = `node_modules/.cache/flows/${process.pid}`
  await build({ logLevel: 'error', build: { outDir, emptyOutDir: true } })
  const server = await preview({
    logLevel: 'error',
    build: { outDir },
    preview: { port: 0, strictPort: false },
  })
  provide('app', `http://localhost:${(server.httpServer.address() as AddressInfo).port}`)
  return async () => {
    await server.close()
    rmSync(outDir, { recursive: true, force: true })
  }
}
