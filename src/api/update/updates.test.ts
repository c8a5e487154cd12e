/*
 * Checks the parts of the update code that need no real files: comparing versions, writing sizes,
 * and the version sent when asking for updates. Requests go to a simulated operator, which records
 * them in `sent`.
 */
import { expect, test, vi } from 'vitest'
import { useOperator } from '@/network/test_operator'
import { codePatches } from '@/platform/code_patches'
import { AppVersionBean, AppVersionRepository } from './app_version_repository'
import { HotfixRepository } from './hotfix_repository'

const { checkIfNeedUpdate, formatBytes } = AppVersionRepository
const sent = useOperator()

test.each([
  ['1.4.10', '1.4.2', true],
  ['1.4.2.1', '1.4.2', true],
  ['2', '1.9.9', true],
  ['1.4.2', '1.4.2', false],
  ['1.4', '1.4.0', false],
  ['1.4.2', '1.10', false],
])('%s replaces %s: %s', (published, installed, newer) => {
  // Parts are compared as numbers, and absent ones count as 0: "1.4" equals "1.4.0", and "1.4.2"
  // is older than "1.10" because 4 is less than 10.
  expect(checkIfNeedUpdate(published, installed)).toBe(newer)
})

// Invalid versions must be refused, because the version becomes part of a file name.
test.each(['9./../../x', '9.1-2', '9..1', ' 9', ''])('"%s" is no version', (version) => {
  expect(() => checkIfNeedUpdate(version, '1.4.2')).toThrow('is no version')
})

test('sizes are written in the usual units', () => {
  const sizes = [1023, 1024, 1536, 50 * 2 ** 20, 2 ** 30].map(formatBytes)
  expect(sizes).toEqual(['1023 B', '1.00 KB', '1.50 KB', '50.00 MB', '1.00 GB'])
  expect(new AppVersionBean({ appSize: '52428800' }).getAppSizeString(0.42)).toBe('21.00 MB')
  // A size that is no number counts as 0 bytes.
  expect(new AppVersionBean({ appSize: 'large' }).getAppSizeString(1)).toBe('0 B')
})

test('the server is asked with the version of the running code', async () => {
  expect(await HotfixRepository.getAppCodeVersion()).toBe('1.4.0')
  vi.spyOn(codePatches, 'running').mockResolvedValue(3)
  const version = await HotfixRepository.getAppCodeVersion()
  expect(version).toBe('1.4.3')
  expect(await HotfixRepository.getHotfixAssets(version)).toBeNull()
  // `getHotfixAssets` also returns `null` when a request fails, so only the recorded body proves
  // what was sent.
  expect(JSON.parse(sent.at(-1)!.body)).toEqual({ version, currentVersion: version })
})
