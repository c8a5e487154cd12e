import sqlite3InitModule, { type Database } from '@sqlite.org/sqlite-wasm'

// The folder of the picture files, in the browser's private file system. A database maps web addresses to the files.
const FOLDER = 'pictures'
const HOUR = 3_600_000

const INDEX = `
  CREATE TABLE IF NOT EXISTS picture (
    address TEXT PRIMARY KEY, file TEXT NOT NULL, size INTEGER NOT NULL, used INTEGER NOT NULL
  ) WITHOUT ROWID;
  CREATE INDEX IF NOT EXISTS by_use ON picture (used);
`

async function openIndex() {
  Object.assign(globalThis, { sqlite3ApiConfig: { disable: { vfs: { opfs: true, 'opfs-wl': true } } } })
  const sqlite = await sqlite3InitModule()
  const pool = await sqlite.installOpfsSAHPoolVfs({
    name: 'pictures',
    directory: '.pictures',
    initialCapacity: 4,
  })
  const open = () => {
    const index = new pool.OpfsSAHPoolDb('/index')
    index.exec(INDEX)
    return index
  }
  try {
    return open()
  } catch {
    // The database is damaged. Delete it and all pictures: they can be downloaded again.
    await pool.wipeFiles()
    await (await navigator.storage.getDirectory()).removeEntry(FOLDER, { recursive: true }).catch(() => {})
    return open()
  }
}

/** Resolves when no other page has the files open, such as another tab, or this page before it was reloaded. */
const filesFree = new Promise<void>((begin) => {
  const untilTheEnd = () => new Promise(() => begin())
  void navigator.locks.request('pictures', untilTheEnd)
})

const ready = (async () => {
  await filesFree
  const root = await navigator.storage.getDirectory()
  const index = await openIndex()
  return { index, folder: await root.getDirectoryHandle(FOLDER, { create: true }) }
})()

type Row = { address: string; file: string; size: number; used: number }
const rows = (index: Database, sql: string, bind: (string | number)[] = []) =>
  index.selectObjects(sql, bind) as unknown as Row[]

async function drop(addresses: string[]) {
  const { index, folder } = await ready
  for (const address of addresses) {
    const [row] = rows(index, 'DELETE FROM picture WHERE address = ? RETURNING *', [address])
    if (row) await folder.removeEntry(row.file).catch(() => {})
  }
  return addresses
}

/** Deletes the least recently shown pictures, until the others fit into `limit` bytes. */
async function shrinkTo(limit: number) {
  const { index } = await ready
  let size = Number(index.selectValue('SELECT coalesce(sum(size), 0) FROM picture'))
  const leaving: string[] = []
  for (const row of size > limit ? rows(index, 'SELECT * FROM picture ORDER BY used') : []) {
    if (size <= limit) break
    size -= row.size
    leaving.push(row.address)
  }
  return drop(leaving)
}

async function write(address: string, picture: Blob, limit: number) {
  const { index, folder } = await ready
  await drop([address])
  // Browsers take the type of a file from its ending, and show an SVG picture only with the right type.
  const file = crypto.randomUUID() + (picture.type.includes('svg') ? '.svg' : '')
  const row = [address, file, picture.size, Date.now()]
  index.exec('INSERT INTO picture VALUES (?, ?, ?, ?)', { bind: row })
  try {
    const access = await (await folder.getFileHandle(file, { create: true })).createSyncAccessHandle()
    access.write(new Uint8Array(await picture.arrayBuffer()))
    access.close()
  } catch (error) {
    await drop([address])
    if ((error as DOMException).name !== 'QuotaExceededError') throw error
    return [address, ...(await shrinkTo(limit / 4))]
  }
  return shrinkTo(limit)
}

const writing = new Map<string, Promise<string[]>>()

const store = {
  async all(): Promise<string[]> {
    return rows((await ready).index, 'SELECT address FROM picture').map(({ address }) => address)
  },

  async open(address: string): Promise<File | null> {
    await writing.get(address)?.catch(() => {})
    const { index, folder } = await ready
    const [row] = rows(index, 'SELECT * FROM picture WHERE address = ?', [address])
    if (!row) return null
    try {
      const file = await (await folder.getFileHandle(row.file)).getFile()
      if (file.size !== row.size) throw new Error('Writing it was cut short')
      // Updated once an hour at most, which avoids writing each time that a picture is shown.
      if (Date.now() - row.used > HOUR)
        index.exec('UPDATE picture SET used = ? WHERE address = ?', { bind: [Date.now(), address] })
      return file
    } catch {
      await drop([address])
      return null
    }
  },

  /** Stores a picture. Returns the addresses of the pictures that were deleted so that all fit into `limit` bytes. */
  keep(address: string, picture: Blob, limit: number): Promise<string[]> {
    const written = write(address, picture, limit)
    writing.set(address, written)
    return written.finally(() => writing.delete(address))
  },

  drop: (address: string) => drop([address]),
}

export type PictureStore = typeof store

addEventListener('message', ({ data, ports }: MessageEvent<[keyof PictureStore, ...never[]]>) => {
  const [work, ...about] = data
  const done = (store[work] as (...about: unknown[]) => Promise<unknown>)(...about)
  done.then(
    (result) => ports[0]!.postMessage({ result }),
    (error) => ports[0]!.postMessage({ error: String(error) }),
  )
})
