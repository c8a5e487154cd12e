import { readFileSync } from 'node:fs'
import { strToU8, zipSync } from 'fflate'
import { Page, serve } from '../core'
import { timeText } from '../records'

interface Updates {
  /** A newer version of the app. With `type: 1`, players must install it: `{ version: '1.5.0', type: 1 }`. */
  app?: { version: string; type?: number }
  /** A newer set of pictures. `archive` can choose a faulty one: `{ version: 27, archive: 'damaged' }`. */
  assets?: { version: number; isEffect?: number; isHint?: number; archive?: keyof typeof archives }
  /** A patch of the code, in the API's form. */
  code?: Record<string, unknown>
}

/** The updates that phones are offered: none until `POST /operator/update` sets some. */
let updates: Updates = {}

const PACKAGE_SIZE = 24 * 2 ** 20
const NOTES = `• Live bets load twice as fast
• New: pay in and out with GCash
• The jackpot shows its last winners
• Fixed: the chat lost its place when a game was closed`

const drawing = (path: string) =>
  readFileSync(new URL(`../../public/assets/${path}`, import.meta.url), 'utf8')

/** Sample pictures: the white icons at the top of the home page in gold. */
const holidaySet = (version: string) => ({
  version: strToU8(version),
  ...Object.fromEntries(
    ['home_drawer', 'home_top_bar_gift', 'home_top_bar_message'].map((name) => {
      const path = `images/home/${name}.svg`
      return [path, strToU8(drawing(path).replaceAll('#fff', '#f4ca59'))]
    }),
  ),
})

const archives = {
  sound: (version: string) => zipSync(holidaySet(version)),
  /** With one wrong byte, as after a broken download. */
  damaged(version: string) {
    const archive = zipSync(holidaySet(version), { level: 0 })
    archive[archive.length >> 1]! ^= 1
    return archive
  },
  /** With pictures that try to leave their folder, and with a web page. */
  climbing: (version: string) =>
    zipSync({
      ...holidaySet(version),
      '../outside.svg': strToU8('<svg/>'),
      'images/../../outside.svg': strToU8('<svg/>'),
      '/outside.svg': strToU8('<svg/>'),
      'website/login.html': strToU8('<script></script>'),
    }),
}

serve({
  'POST /operator/update': ({ body }) => {
    updates = body
  },

  'POST /api/web/game/appVersion': ({ headers }) =>
    updates.app && {
      appSize: String(PACKAGE_SIZE),
      appUrl: `http://${headers.host}/operator/updates/kelvo.apk`,
      appUpdateTime: timeText(Date.now()),
      id: 31,
      languageList: [{ language: 'en', name: NOTES }],
      status: 1,
      tid: 10,
      type: 0,
      ...updates.app,
    },
  'POST /api/web/game/getAppHotVersion': ({ headers }) =>
    updates.assets && {
      appUrls: `http://${headers.host}/operator/updates/${updates.assets.archive ?? 'sound'}/${updates.assets.version}.zip`,
      id: 7,
      isEffect: updates.assets.isEffect ?? 1,
      isHint: updates.assets.isHint ?? 0,
      version: String(updates.assets.version),
    },
  'POST /api/web/game/getAppHotVersionCode': () => updates.code,

  'GET /operator/updates/kelvo.apk': () =>
    new Page('application/vnd.android.package-archive', new Uint8Array(PACKAGE_SIZE)),
  'GET /operator/updates/:kind/:version.zip': ({ params: { kind, version } }) =>
    new Page('application/zip', archives[kind as keyof typeof archives](version!)),
})
