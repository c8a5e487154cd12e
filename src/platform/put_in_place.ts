import { documents } from './files'
import { isNative } from './native'

async function copy(from: string, to: string): Promise<unknown> {
  const entries = await documents.list(from)
  if (!entries.length) return documents.write(to, await documents.read(from))
  await Promise.all(entries.map(({ name }) => copy(`${from}/${name}`, `${to}/${name}`)))
}

/**
 * Puts a finished file or folder of the documents where another lies, or none. Android moves it in one stroke. A
 * browser moves no folders: it copies, and what stays behind is the caller's to remove.
 */
export async function putInPlace(from: string, to: string) {
  await documents.remove(to)
  if (!isNative) return copy(from, to)
  const { Directory, Filesystem } = await import('@capacitor/filesystem')
  const directory = Directory.Data
  await Filesystem.rename({ from, to, directory, toDirectory: directory })
}
