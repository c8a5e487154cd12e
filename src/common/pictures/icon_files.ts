import { documents, download } from '@/platform/files'
import { settings } from '@/platform/settings'

const WEEK = 604_800_000
const TIMEOUT = 20_000

export interface IconId {
  set: string
  name: string
}

export function iconId(text: string): IconId | null {
  const [set, name, more] = text.split(':')
  return set !== undefined && name !== undefined && more === undefined ? { set, name } : null
}

/** The file name of an icon; `null` for an id that would lead to another folder. */
function fileOf({ set, name }: IconId) {
  const unsafe = [set, name].some((part) => /[/\\]/.test(part) || part === '..')
  return unsafe ? null : `${set}:${name}.svg`
}

export async function storedIcon(id: IconId): Promise<string | null> {
  const file = fileOf(id)
  return (
    file &&
    documents.read(file).then(
      (blob) => blob.text(),
      () => null,
    )
  )
}

async function removeOldIcons() {
  for (const { name, isFolder, modified } of await documents.list())
    // Errors are ignored: another call may already have removed the file.
    if (!isFolder && name.endsWith('.svg') && Date.now() - modified > WEEK)
      await documents.remove(name).catch(() => {})
}

const decimal = (length: number) => (Number.isInteger(length) ? length.toFixed(1) : String(length))

/** Makes an SVG file of an icon's content. If `width` or `height` is 0, the one in the content is used. */
export function svgDocument(body: string, width: number, height: number) {
  const sizeIn = (attribute: string) =>
    Number(new RegExp(`${attribute}="(\\d+(?:\\.\\d+)?)"`).exec(body)?.[1] ?? 0)
  const w = decimal(width > 0 ? width : sizeIn('width'))
  const h = decimal(height > 0 ? height : sizeIn('height'))
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${w}" height="${h}" viewBox="0 0 ${w} ${h}">\n  ${body}\n</svg>\n`
}

/** Downloads an icon, and stores it if there is room. Throws if the icon service doesn't have it. */
export async function fetchIcon(id: IconId, width: number, height: number, view: AbortSignal) {
  // The icon doesn't wait for this removal: file operations can take seconds while the app starts.
  const tidied = removeOldIcons().catch(() => {})
  const asked = new AbortController()
  const stop = () => asked.abort()
  const timer = setTimeout(stop, TIMEOUT)
  view.addEventListener('abort', stop)
  try {
    view.throwIfAborted()
    const [set, name] = [id.set, id.name].map(encodeURIComponent)
    const address = `${settings.iconService}/api/icon/${set}.json?icons=${name}`
    const answer = JSON.parse(await (await download(address, { signal: asked.signal })).text())
    const body: unknown = answer.icons[id.name].body
    if (typeof body !== 'string') throw new Error(`No icon ${id.set}:${id.name}`)
    const picture = svgDocument(body, width, height)
    const file = fileOf(id)
    if (file) void tidied.then(() => documents.write(file, picture)).catch(() => {})
    return picture
  } finally {
    clearTimeout(timer)
  }
}
