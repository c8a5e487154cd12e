import { readdirSync, readFileSync } from 'node:fs'
import type { Plugin } from 'vite'

/**
 * The folders of the packages in the app. The first two are never imported: the app contains their icons and Java code.
 */
const folders = new Set(['node_modules/lucide-static', 'node_modules/@capacitor/android'])

function addFoldersOf(modules: Iterable<string>) {
  for (const module of modules) {
    const [folder] = /^.*\/node_modules\/(@[^/]+\/)?[^/]+/.exec(module) ?? []
    if (folder) folders.add(folder)
  }
}

function describe(folder: string): [title: string, notices: string] {
  const read = (name: string) => readFileSync(`${folder}/${name}`, 'utf8').trim()
  const { name, version, license } = JSON.parse(read('package.json'))
  const files = readdirSync(folder).filter((file) => /^(licen[cs]e|copying|notice)/i.test(file))
  return [`${name} ${version} (${license})`, files.map(read).join('\n\n')]
}

/** Lists the packages with their notices. Packages with the same notices share one entry. */
function allNotices() {
  const titles = new Map<string, string[]>()
  for (const [title, notices] of [...folders].map(describe).sort())
    titles.set(notices, [...(titles.get(notices) ?? []), title])
  return Array.from(titles, ([notices, packages]) => `${packages.join('\n')}\n\n${notices}`)
}

/**
 * Writes `licenses.txt`, the notices of all packages in the app. Vite's own list lacks those of workers, pictures and
 * other files.
 */
export const licenses = (): Plugin => ({
  name: 'licenses',
  apply: 'build',
  generateBundle() {
    addFoldersOf(this.getModuleIds())
    // Each worker is a build of its own, which ends before that of the app.
    if (this.environment.config.isWorker) return
    const entries = [readFileSync('build/notices.txt', 'utf8').trim(), ...allNotices()]
    const source = entries.join(`\n\n${'-'.repeat(80)}\n\n`)
    this.emitFile({ type: 'asset', fileName: 'licenses.txt', source })
  },
})
