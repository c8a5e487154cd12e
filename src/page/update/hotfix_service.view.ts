import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { HotFixBean, HotfixRepository } from '@/api/update/hotfix_repository'
import { assetUrl } from '@/common/pictures/asset_url'
import { KxSvgUtil } from '@/common/pictures/kx_svg_util'
import { locator } from '@/kernel/locator'
import type { Layer } from '@/kernel/navigator'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { InAppNavigatorObserver } from '@/kernel/route_observer'
import { HttpService } from '@/network/http_service'
import { codePatches } from '@/platform/code_patches'
import { documents } from '@/platform/files'
import { HotfixService } from './hotfix_service'

// Runs with real files on the device, and with the stand-in operator.

const offer = (updates: object) =>
  fetch('/operator/update', {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(updates),
  })
const DRAWER = 'assets/images/home/home_drawer.svg'
const routes = InAppNavigatorObserver._instance
const game = { name: '/game' } as Layer

let service: HotfixService
const set = () => service.getCurrentUseAssetsVersion()

beforeEach(async () => {
  vi.spyOn(console, 'debug').mockReturnValue()
  vi.spyOn(console, 'log').mockReturnValue()
  vi.spyOn(console, 'warn').mockReturnValue()
  locator.put('HttpService', () => new HttpService())
  service = locator.put('HotfixService', () => new HotfixService())
  await vi.waitFor(() => expect(service.showVersion).toBe('1.4.0.26'))
})
afterEach(async () => {
  vi.restoreAllMocks()
  locator.clear()
  routes.routes.length = 0
  await offer({})
  for (const { name } of await documents.list()) await documents.remove(name)
  await HotfixRepository.finishUnpacking()
})

test('a picture that the operator has replaced is shown without a new app package', async () => {
  const view = await render(KxSvgUtil.asset, { props: { source: DRAWER } })
  const drawing = async () => (await fetch(view.container.querySelector('img')!.src)).text()
  expect(await drawing()).not.toContain('#f4ca59')

  await offer({ assets: { version: 27, isHint: 1 } })
  const downloads = vi.spyOn(HotfixRepository, 'downloadZip')
  await Promise.all([service.checkUpdate(), service.checkUpdate()])
  expect(downloads).toHaveBeenCalledTimes(1)
  expect(await drawing()).toContain('#f4ca59')
  expect(service.restartIsReady).toBe(true)
  await service.checkUpdate()
  expect(downloads).toHaveBeenCalledTimes(1)

  // The app package has newer pictures than the downloaded ones (version 25), so these are deleted.
  await documents.write('assets/version', '25')
  expect(await set()).toBe(26)
  expect(await drawing()).not.toContain('#f4ca59')
})

test('the first check waits until an interrupted update has been unpacked', async () => {
  let finish = () => {}
  const unpacking = new Promise<void>((done) => (finish = done))
  vi.spyOn(HotfixRepository, 'finishUnpacking').mockReturnValueOnce(unpacking)
  const late = locator.put('HotfixService', () => new HotfixService(), 'late')
  await offer({ assets: { version: 27 } })
  const check = late.checkUpdate()
  finish()
  await check
  expect(await set()).toBe(27)
})

test('pictures that must wait for a code patch are only downloaded', async () => {
  await offer({ assets: { version: 27, isEffect: 0 } })
  await service.checkUpdate()
  expect(await service.checkAssetsFileExistsInWithVersion(27)).toBe(true)
  expect(await set()).toBe(26)
})

test('a game stops the download, which begins again when the game is closed', async () => {
  await offer({ assets: { version: 27 } })
  const download = HotfixRepository.downloadZip
  const downloads = vi.spyOn(HotfixRepository, 'downloadZip').mockImplementationOnce((...about) => {
    routes.didPush(game)
    return download(...about)
  })
  await service.checkUpdate()
  await new Promise((done) => setTimeout(done, 1300))
  expect(downloads).toHaveBeenCalledTimes(1)
  expect(await set()).toBe(26)
  routes.didPop(game, null)
  await vi.waitFor(() => expect(assetUrl(DRAWER)).toMatch(/^blob:/))
})

test.each([
  { it: 'arrives at once', next: [3], version: '1.4.3', downloads: 1, ready: true, set: 27 },
  { it: 'arrives late', next: [0, 0, 3], version: '1.4.3', downloads: 3, ready: true, set: 27 },
  { it: 'never arrives', next: [2], version: '1.4.3', downloads: 6, ready: false, set: 26 },
  { it: 'is no newer', next: [3], version: '1.4.0', downloads: 0, ready: false, set: 26 },
  {
    it: 'needs pictures that are not here',
    next: [3],
    version: '1.4.3',
    minVersion: '28',
    downloads: 0,
    ready: false,
    set: 26,
  },
])('a patch $it', async ({ next, version, minVersion = '27', downloads, ready, set: expected }) => {
  vi.spyOn(codePatches, 'isNewPatchAvailable').mockResolvedValue(true)
  const download = vi.spyOn(codePatches, 'downloadPatch').mockResolvedValue()
  vi.spyOn(codePatches, 'next').mockImplementation(async () => (next.length > 1 ? next.shift()! : next[0]!))
  await service.downloadAssetsFileWith(27, `${location.origin}/operator/updates/sound/27.zip`)
  service.codeBean = new HotFixBean({ version, minVersion, isHint: 1, exhibitVersion: '1.5.0' })
  await service.checkCodeUpdate()
  expect(download).toHaveBeenCalledTimes(downloads)
  expect(service.restartIsReady).toBe(ready)
  expect(await set()).toBe(expected)

  vi.spyOn(codePatches, 'running').mockResolvedValue(3)
  await service.updateShowVersion()
  expect(service.showVersion).toBe(`${ready ? '1.5.0' : '1.4.3'}.${expected}`)
  await KxSharedPrefsUtil.remove('hotfix_assets_show_version_1.4.3_save_key')
})
