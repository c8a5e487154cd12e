import { documents } from './files'
import { isNative } from './native'

async function copy(from: string, to: string): Promise<unknown> {
  const entries = await documents.list(from)
  if (!entries.length) return documents.write(to, await documents.read(from))
  await Promise.all(entries.map(({ name }) => copy(`${from}/${name}`, `${to}/${name}`)))
}

/**
 * Moves a file or folder within the app's documents, and replaces the target. Browsers can't move folders: there, the
 * original is only copied, and the caller has to delete it.
 */
export async function putInPlace(from: string, to: string) {
  await documents.remove(to)
  if (!isNative) return copy(from, to)
  const { Directory, Filesystem } = await import('@capacitor/filesystem')
  const directory = Directory.Data
  await Filesystem.rename({ from, to, directory, toDirectory: directory })
}
