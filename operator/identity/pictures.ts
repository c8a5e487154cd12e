import { randomUUID } from 'node:crypto'
import { type Call, loggedIn, Page, Refusal } from '../core'
import type { Player } from '../players'

const MAX_SIZE = 5 * 1024 * 1024
/** The accepted kinds of files, and the first bytes of each. The file's name doesn't count. */
const KINDS = { 'image/png': '89504e47', 'image/jpeg': 'ffd8ff', 'application/pdf': '25504446' }
const PATH = '/operator/papers/'

const pictures = new Map<string, { owner: Player; type: string; bytes: Buffer }>()

async function fileIn({ raw, headers }: Call) {
  const type = headers['content-type'] ?? ''
  const form = await new Response(new Uint8Array(raw), { headers: { 'Content-Type': type } })
    .formData()
    .catch(() => null)
  const file = form?.get('file')
  if (!file || typeof file === 'string') throw new Refusal(500, 'There is no picture')
  return Buffer.from(await file.arrayBuffer())
}

/** Stores a picture and returns its address. The address can't be guessed, because it works without a login. */
export async function takePicture(call: Call) {
  const owner = loggedIn(call)
  const bytes = await fileIn(call)
  if (bytes.length > MAX_SIZE) throw new Refusal(500, 'The picture is larger than 5 MB')
  const start = bytes.toString('hex', 0, 4)
  const type = Object.entries(KINDS).find(([, first]) => start.startsWith(first))?.[0]
  if (!type) throw new Refusal(500, 'Only PNG, JPG and PDF files are accepted')
  const id = randomUUID()
  pictures.set(id, { owner, type, bytes })
  return { url: `http://${call.headers.host}${PATH}${id}` }
}

export function showPicture({ params }: Call) {
  const picture = pictures.get(params.id!)
  if (!picture) throw new Refusal(404, 'Not found')
  return new Page(picture.type, picture.bytes, 0)
}

/** The picture at an address; `null` if this player hasn't uploaded it. */
export function pictureAt(address: unknown, player: Player): Buffer | null {
  const picture = pictures.get(String(address).split(PATH)[1] ?? '')
  return picture?.owner === player ? picture.bytes : null
}
