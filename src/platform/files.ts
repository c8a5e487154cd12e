import { Capacitor, CapacitorHttp } from '@capacitor/core'
import type { Directory } from '@capacitor/filesystem'
import { connections } from './connectivity'
import { isNative } from './native'

export interface FileEntry {
  name: string
  isFolder: boolean
  /** In milliseconds since the epoch. */
  modified: number
}

/** One of the app's own folders. Paths are relative to it and can't lead outside. */
export interface Files {
  /** Throws if there is no such file. */
  read(path: string): Promise<Blob>
  /** Replaces an existing file, and creates missing folders. */
  write(path: string, data: Blob | string): Promise<void>
  exists(path: string): Promise<boolean>
  /** Deletes a file, or a folder with its content. Returns whether it existed. */
  remove(path: string): Promise<boolean>
  /** The files and folders directly within a folder; empty if there is no such folder. */
  list(path?: string): Promise<FileEntry[]>
  /** An address with which an `<img>` can show the file. In a browser, release it with `URL.revokeObjectURL()`. */
  address(path: string): Promise<string>
}

export const dataUrl = (data: Blob) =>
  new Promise<string>((done, fail) => {
    const reader = new FileReader()
    reader.onload = () => done(reader.result as string)
    reader.onerror = () => fail(reader.error)
    reader.readAsDataURL(data)
  })
export const base64 = async (data: Blob) => (await dataUrl(data)).split(',')[1] ?? ''

function segmentsOf(path: string) {
  const names = path.split('/')
  if (names.some((name) => !name || name === '.' || name === '..' || name.includes('\\')))
    throw new Error(`Not a path of this folder: ${path}`)
  return names
}

/**
 * For browsers: a folder in the private files that a browser keeps for each site. Older browsers don't allow colons
 * in names.
 */
function browserFiles(folder: string): Files {
  const segments = (path: string) => segmentsOf(path).map((name) => name.replaceAll(':', '%3A'))
  async function folderAt(names: string[], create = false) {
    if (!navigator.storage) throw new DOMException('Over plain http nothing is kept', 'NotFoundError')
    let at = await navigator.storage.getDirectory()
    for (const name of [folder, ...names]) at = await at.getDirectoryHandle(name, { create })
    return at
  }
  const files: Files = {
    async read(path) {
      const names = segments(path)
      const name = names.pop()!
      return (await (await folderAt(names)).getFileHandle(name)).getFile()
    },
    async write(path, data) {
      const names = segments(path)
      const name = names.pop()!
      const file = await (await folderAt(names, true)).getFileHandle(name, { create: true })
      const stream = await file.createWritable()
      await stream.write(data)
      await stream.close()
    },
    async exists(path) {
      return files.read(path).then(
        () => true,
        () => false,
      )
    },
    async remove(path) {
      const names = segments(path)
      const name = names.pop()!
      try {
        await (await folderAt(names)).removeEntry(name, { recursive: true })
        return true
      } catch (error) {
        if ((error as DOMException).name === 'NotFoundError') return false
        throw error
      }
    },
    async list(path) {
      const at = await folderAt(path ? segments(path) : []).catch(() => null)
      const entries: FileEntry[] = []
      if (at)
        for await (const [name, handle] of at.entries())
          entries.push({
            name: name.replaceAll('%3A', ':'),
            isFolder: handle.kind === 'directory',
            modified: handle.kind === 'file' ? (await handle.getFile()).lastModified : 0,
          })
      return entries
    },
    address: async (path) => URL.createObjectURL(await files.read(path)),
  }
  return files
}

// Returns the module, not the plugin in it. The plugin seems to have a method `then()`, so `await` would never end.
const plugin = () => import('@capacitor/filesystem')

// Files are passed to the native side as Base64 text, in pieces of this size, because a single text could get too
// long.
const PIECE = 3 * 2 ** 18

/** For Android: a folder in the app's private storage. */
function nativeFiles(directory: `${Directory}`): Files {
  const at = (path: string) => ({ path: segmentsOf(path).join('/'), directory: directory as Directory })
  let root: Promise<string> | undefined
  const files: Files = {
    async read(path) {
      const answer = await fetch(await files.address(path), { cache: 'no-store' })
      if (!answer.ok) throw new Error(`There is no file ${path}`)
      return answer.blob()
    },
    async write(path, data) {
      const file = at(path)
      const blob = new Blob([data])
      const { Filesystem: filesystem } = await plugin()
      await filesystem.writeFile({ ...file, data: await base64(blob.slice(0, PIECE)), recursive: true })
      for (let from = PIECE; from < blob.size; from += PIECE)
        await filesystem.appendFile({ ...file, data: await base64(blob.slice(from, from + PIECE)) })
    },
    async exists(path) {
      const file = at(path)
      return (await plugin()).Filesystem.stat(file).then(
        ({ type }) => type === 'file',
        () => false,
      )
    },
    async remove(path) {
      const file = at(path)
      const { Filesystem: filesystem } = await plugin()
      const found = await filesystem.stat(file).catch(() => null)
      if (found?.type === 'directory') await filesystem.rmdir({ ...file, recursive: true })
      else if (found) await filesystem.deleteFile(file)
      return found !== null
    },
    async list(path) {
      const folder = path ? at(path) : { path: '', directory: directory as Directory }
      const found = await (await plugin()).Filesystem.readdir(folder).catch(() => ({ files: [] }))
      return found.files.map(({ name, type, mtime }) => ({
        name,
        isFolder: type === 'directory',
        modified: mtime,
      }))
    },
    async address(path) {
      const { path: inside } = at(path)
      root ??= plugin().then(async ({ Filesystem }) => {
        const { uri } = await Filesystem.getUri({ path: '', directory: directory as Directory })
        return Capacitor.convertFileSrc(uri).replace(/\/$/, '')
      })
      return `${await root}/${inside.split('/').map(encodeURIComponent).join('/')}`
    },
  }
  return files
}

export const documents = isNative ? nativeFiles('DATA') : browserFiles('documents')

declare global {
  /**
   * The web view's original `fetch` on Android. There, the global `fetch` is replaced by one of the native side,
   * which has no cache.
   */
  var CapacitorWebFetch: typeof fetch | undefined
}

/**
 * Downloads a file without the app's headers and cookies. If the file's server doesn't allow web pages to read it,
 * Android's native side downloads it instead. `cache` is for files that the page has loaded already.
 */
export async function download(
  address: string,
  options: Pick<RequestInit, 'cache' | 'signal'> = {},
): Promise<Blob> {
  try {
    const load = (options.cache && globalThis.CapacitorWebFetch) || fetch
    const answer = await load(address, { ...options, credentials: 'omit' })
    if (answer.ok) return await answer.blob()
    throw new Error(`${answer.status} ${address}`)
  } catch (error) {
    const refused = error instanceof TypeError && /^https?:/.test(address)
    if (!isNative || !refused || !navigator.onLine) throw error
    // Without Wi-Fi, gives up: the native side would download the file a second time, which could cost the player
    // money.
    if (options.cache && !(await connections()).includes('wifi')) throw error
  }
  const answer = await CapacitorHttp.get({ url: address, responseType: 'blob', connectTimeout: 20_000 })
  options.signal?.throwIfAborted()
  if (answer.status < 200 || answer.status > 299) throw new Error(`${answer.status} ${address}`)
  // The native side returns JSON as an object, and everything else as Base64 text.
  if (typeof answer.data !== 'string') return new Blob([JSON.stringify(answer.data)])
  const type = Object.entries(answer.headers).find(([name]) => name.toLowerCase() === 'content-type')?.[1]
  return (await fetch(`data:${type ?? ''};base64,${answer.data.replace(/\s/g, '')}`)).blob()
}
