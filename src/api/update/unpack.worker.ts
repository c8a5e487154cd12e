import { gzipSync, unzipSync } from 'fflate'

/** Only pictures, animations and the version file are unpacked: nothing that could run. */
const WANTED = /(^version|\.(svg|png|jpe?g|gif|webp|json))$/i

/** The path of an archive's entry within the target folder; `null` if it would lie outside. */
function placeOf(name: string): string | null {
  if (name.startsWith('/') || name.includes('\\')) return null
  const place: string[] = []
  for (const step of name.split('/'))
    if (step === '..') {
      if (!place.pop()) return null
    } else if (step && step !== '.') place.push(step)
  return place.join('/')
}

/** Reads the checksums from the archive's directory, because `unzipSync` doesn't check them. */
function checksumsOf(archive: DataView): number[] {
  let end = archive.byteLength - 22
  while (archive.getUint32(end, true) !== 0x06054b50) end--
  const checksums: number[] = []
  let at = archive.getUint32(end + 16, true)
  for (let left = archive.getUint16(end + 10, true); left > 0; left--) {
    checksums.push(archive.getUint32(at + 16, true))
    const [name, extra, comment] = [28, 30, 32].map((length) => archive.getUint16(at + length, true))
    at += 46 + name! + extra! + comment!
  }
  return checksums
}

/**
 * The CRC-32 checksum of the data. It is read from the end of a gzip stream, so that no further library is needed.
 */
const checksumOf = (data: Uint8Array) =>
  new DataView(gzipSync(data, { level: 0 }).slice(-8).buffer).getUint32(0, true)

function unpack(archive: Uint8Array<ArrayBuffer>): Map<string, Blob> {
  const names: string[] = []
  const contents = unzipSync(archive, {
    filter({ name }) {
      names.push(name)
      return WANTED.test(name) && placeOf(name) !== null
    },
  })
  const checksums = checksumsOf(new DataView(archive.buffer))
  const files = new Map<string, Blob>()
  for (const [i, name] of names.entries()) {
    const content = contents[name]
    if (!content) continue
    if (checksumOf(content) !== checksums[i]) throw new Error(`${name} is damaged`)
    files.set(placeOf(name)!, new Blob([content as Uint8Array<ArrayBuffer>]))
  }
  if (!files.size) throw new Error('There is nothing in the archive')
  return files
}

addEventListener('message', ({ data }: MessageEvent<ArrayBuffer>) =>
  postMessage(unpack(new Uint8Array(data))),
)
