/*
 * Runs downloads, unpacking and the swap of picture sets on real files. Set 27 is installed before
 * each test, so there is a current set that 28 can replace or fail to replace. A closed app is
 * simulated by a write that never finishes, after which the test calls `finishUnpacking` as the
 * next start would. The tests share the app's documents, so these are emptied after each one.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { assetUrl } from '@/common/pictures/asset_url'
import { documents } from '@/platform/files'
import { HotfixRepository } from './hotfix_repository'

// These tests use real files, and archives from the simulated server.

const DRAWER = 'assets/images/home/home_drawer.svg'
const download = (version: string, kind = 'sound') =>
  HotfixRepository.downloadZip(
    `${location.origin}/operator/updates/${kind}/${version}.zip`,
    HotfixRepository.getDownloadPathWithVersion(version),
    new AbortController(),
  )
const namesIn = async (path?: string) => (await documents.list(path)).map(({ name }) => name).sort()
const shown = async () => (await fetch(assetUrl(DRAWER))).text()

/** Simulates that the app is closed after it has written this many files. */
async function closeAfter(files: number, work: () => Promise<unknown>) {
  const write = documents.write
  const written: Promise<void>[] = []
  const gone = new Promise<void>((done) => {
    // The first `files` writes go through to the real function. The next one settles `gone` and
    // gets a promise that never settles, so the work can't get past it.
    vi.spyOn(documents, 'write').mockImplementation((...file) => {
      if (written.length === files) done()
      else return (written[written.length] = write(...file))
      return new Promise(() => {})
    })
  })
  // Not awaited: the work hangs in the blocked write, so its promise never settles.
  void work()
  await gone
  // The writes that were let through must end first, or they could still change files during the
  // simulated next start.
  await Promise.all(written)
  vi.restoreAllMocks()
}

beforeEach(async () => {
  vi.spyOn(console, 'debug').mockReturnValue()
  vi.spyOn(console, 'log').mockReturnValue()
  await HotfixRepository.unzipFileToAssetsPath((await download('27'))!)
})
afterEach(async () => {
  vi.restoreAllMocks()
  for (const name of await namesIn()) await documents.remove(name)
  // With no marker left this installs nothing, but it still calls `renewReplacedAssets`, which has
  // to follow the deletion of the set.
  await HotfixRepository.finishUnpacking()
})

test('a new set takes the place of the old one, and shows at once', async () => {
  // Set 28 lacks this file, so it would survive if the sets were merged instead of swapped.
  await documents.write('assets/images/only_in_27.svg', '<svg/>')
  expect(await shown()).toContain('#f4ca59')
  await HotfixRepository.unzipFileToAssetsPath((await download('28'))!)
  expect(await HotfixRepository.readAssetsVersion()).toBe('28')
  expect(await namesIn('assets/images')).toEqual(['home'])
  expect(await HotfixRepository.deleteAssetsPath()).toBe(true)
  expect(await shown()).toContain('#fff')
})

test('a damaged archive is deleted, and the current set stays', async () => {
  const archive = (await download('28', 'damaged'))!
  await expect(HotfixRepository.unzipFileToAssetsPath(archive)).rejects.toThrow('is damaged')
  expect(await HotfixRepository.readAssetsVersion()).toBe('27')
  expect(await namesIn('hot_assets')).toEqual(['27.zip'])

  // A ZIP archive ends with a record of at least 22 bytes. Without the last 30 bytes unpacking
  // throws before any picture is written.
  const cutOff = (await documents.read('hot_assets/27.zip')).slice(0, -30)
  await documents.write('hot_assets/28.zip', cutOff)
  await expect(HotfixRepository.unzipFileToAssetsPath('hot_assets/28.zip')).rejects.toThrow()
  expect(await HotfixRepository.readAssetsVersion()).toBe('27')
})

test('nothing is written outside the folder, and nothing that could run', async () => {
  await HotfixRepository.unzipFileToAssetsPath((await download('28', 'climbing'))!)
  expect(await HotfixRepository.readAssetsVersion()).toBe('28')
  expect(await namesIn()).toEqual(['assets', 'hot_assets'])
  expect(await namesIn('assets')).toEqual(['images', 'version'])
})

// The set has four files. The fifth write marks it as complete, and the next ones move its files to their place.
test.each([
  [2, 'while it unpacks', '27'],
  [4, 'just before the set is whole', '27'],
  [5, 'when the old set has gone', '28'],
  [7, 'while the new one takes its place', '28'],
])('an app that is closed after %i files, %s, starts with set %s', async (files, _, version) => {
  // Downloaded before `closeAfter`, so that the download's own writes don't count towards `files`.
  const archive = (await download('28'))!
  await closeAfter(files, () => HotfixRepository.unzipFileToAssetsPath(archive))
  await HotfixRepository.finishUnpacking()
  expect(await HotfixRepository.readAssetsVersion()).toBe(version)
  expect(await namesIn('assets/images/home')).toHaveLength(3)
  expect(await namesIn('hot_assets')).toEqual(['27.zip', '28.zip'])
})

test('an app that is closed while it stores a download has no archive', async () => {
  await closeAfter(0, () => download('28'))
  expect(await documents.exists('hot_assets/28.zip')).toBe(false)
})
