import { rmSync } from 'node:fs'
import { build } from 'vite'
import type { TestProject } from 'vitest/node'

declare module 'vitest' {
  export interface ProvidedContext {
    /** The folder with the built app. */
    app: string
  }
}

/** Builds the app once for all flow tests. */
export default async function setup({ provide }: TestProject) {
  const outDir = `node_modules/.cache/flows/${process.pid}`
  await build({ logLevel: 'error', build: { outDir, emptyOutDir: true } })
  provide('app', outDir)
  return () => rmSync(outDir, { recursive: true, force: true })
}
