/*
 * Tests the upgrade dialog in a real browser, from the download to the installer.
 * `packageInPieces` replaces `fetch` with a stream that the test feeds, so it can check the dialog
 * at a known point of the download. The dialog is held in a static field and packages are stored
 * as documents, so the cleanup has to remove both between tests.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { AppVersionBean } from '@/api/update/app_version_repository'
import { overlays } from '@/kernel/overlays'
import Overlays from '@/kernel/overlays.vue'
import { documents } from '@/platform/files'
import * as installer from '@/platform/package_installer'
import { setLocale } from '@/translation/message'
import { AppVersionUpgrade } from './app_version_upgrade'

vi.mock('@/platform/package_installer', () => ({ installPackage: vi.fn() }))

/**
 * The size is 50 * 1024 * 1024 bytes, shown as 50.00 MB. With type 1 the dialog has no Close or
 * Cancel button.
 */
const record = (type = 0, version = '1.5.0') =>
  new AppVersionBean({ appSize: '52428800', appUrl: 'https://updates.test/kelvo.apk', type, version })
const button = (name: string) => page.getByRole('button', { name })

/** Lets the test send an app package in pieces. */
function packageInPieces() {
  // The stream calls `start` within its constructor, so `send` is set before `piece` or `end` can
  // be used.
  let send!: ReadableStreamDefaultController<Uint8Array>
  const body = new ReadableStream<Uint8Array>({ start: (controller) => void (send = controller) })
  vi.spyOn(window, 'fetch').mockImplementation(async (_, options) => {
    const signal = options!.signal!
    // This response is made by hand, so an abort wouldn't reach its body. Failing the stream makes
    // a pending read end as in a real download.
    signal.addEventListener('abort', () => send.error(signal.reason))
    return new Response(body, { headers: { 'Content-Length': '1000' } })
  })
  return { piece: (size: number) => send.enqueue(new Uint8Array(size)), end: () => send.close() }
}

beforeEach(async () => {
  vi.spyOn(console, 'log').mockReturnValue()
  vi.spyOn(console, 'warn').mockReturnValue()
  vi.spyOn(console, 'error').mockReturnValue()
  await setLocale('en', '')
  await render(Overlays)
})
afterEach(async () => {
  AppVersionUpgrade._hide()
  vi.restoreAllMocks()
  for (const { name } of await documents.list()) await documents.remove(name)
})

test('a package is downloaded and installed; one that the installer rejects is deleted', async () => {
  const { piece, end } = packageInPieces()
  const update = record(1)
  await AppVersionUpgrade.show(update)
  await expect.element(button('Close')).not.toBeInTheDocument()
  await expect.element(button('Cancel')).not.toBeInTheDocument()
  await button('Upgrade Now').click()
  // 420 of the 1000 bytes in `Content-Length` are 42%, and 42% of 50 MB are 21 MB.
  piece(420)
  await expect.element(page.getByText('42% (21.00 MB/50.00 MB)')).toBeVisible()
  piece(580)
  end()
  await expect.element(page.getByText('Download Complete')).toBeVisible()
  expect(await update.checkHasDownload()).toBe(true)

  // The installer accepts the package the first time and rejects it the second time.
  vi.mocked(installer.installPackage).mockResolvedValueOnce(true).mockResolvedValueOnce(false)
  await button('Install Now').click()
  expect(installer.installPackage).toHaveBeenCalledExactlyOnceWith('packages/1.5.0.apk')
  await button('Install Now').click()
  await expect.element(page.getByText('Download failed')).toBeVisible()
  expect(await update.checkHasDownload()).toBe(false)
})

test('closing an optional upgrade ends its download; a later check leaves a running one alone', async () => {
  const { piece } = packageInPieces()
  const update = record()
  await AppVersionUpgrade.show(update)
  await button('Upgrade Now').click()
  piece(100)
  await expect.element(page.getByText('10%')).toBeVisible()
  // Same version and still downloading, so `show` returns early and the new record is dropped.
  await AppVersionUpgrade.show(record())
  await expect.element(page.getByText('10%')).toBeVisible()
  await button('Close').click()
  expect(overlays.shown).toHaveLength(0)
  await vi.waitFor(() => expect(update.downloadStatus).toBe('failed'))
  // The part that had already arrived must not stay behind as a document.
  expect(await documents.list()).toEqual([])
})

test('a newer version replaces the dialog of an older one', async () => {
  await AppVersionUpgrade.show(record())
  await AppVersionUpgrade.show(record(0, '1.6.0'))
  expect(overlays.shown).toHaveLength(1)
  await expect.element(page.getByText('V 1.6.0')).toBeVisible()
})
