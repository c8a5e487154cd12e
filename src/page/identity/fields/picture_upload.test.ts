/*
 * Runs `PictureUpload` against a mocked upload, with the photo sheet answering at once. The tests
 * follow a picture from `pick` through `send` to one of three ends: uploaded, stuck and kept for a
 * repeat, or refused and removed. A fresh controller is started before each test and closed after
 * it, which also revokes its preview address.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { uploadImage } from '@/api/identity/kyc_pictures'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { closeController, startController } from '@/kernel/controller'
import { NetworkErrorType, NotSuccessException } from '@/network/response'
import { AccountSelectPhotoSheet } from './account_select_photo_sheet'
import { PictureUpload } from './picture_upload'

// The other exports stay real, so `pictureFault` still checks the name and size of the test files.
vi.mock('@/api/identity/kyc_pictures', async (original) => ({
  ...(await original<object>()),
  uploadImage: vi.fn<typeof uploadImage>(),
}))
vi.mock('./late_photo', () => ({ expectPhoto() {}, forgetPhoto() {} }))
const toast = vi.spyOn(KxToastWidget, 'showCustomToast').mockReturnValue()
const upload = vi.mocked(uploadImage)
let side: PictureUpload

const pick = (name: string) => {
  vi.spyOn(AccountSelectPhotoSheet, 'show').mockResolvedValueOnce(new File(['x'], name))
  return side.pick()
}

beforeEach(() => {
  vi.clearAllMocks()
  startController((side = new PictureUpload('frontProof')))
})
afterEach(() => closeController(side))

test('an interrupted upload is repeated', async () => {
  // Progress is reported before the connection breaks, which shows that `send` resets it from 99%
  // to 0%.
  upload.mockImplementationOnce(async (_picture, _name, loading) => {
    loading!({ descr: '1.00MB', percent: '99.00%' })
    throw NetworkErrorType.networkError.toException()
  })
  await pick('front.jpg')
  expect(side).toMatchObject({ url: '', isStuck: true, loading: { percent: '0.00%' } })
  expect(side.preview).toMatch('blob:')
  expect(toast).toHaveBeenCalledOnce()
  upload.mockResolvedValueOnce('https://papers/1')
  // Nothing is picked again: `send` reuses the file that it kept when the upload got stuck.
  await side.send()
  expect(side).toMatchObject({ url: 'https://papers/1', isStuck: false })
})

test('a refused picture is removed, and only the newest upload counts', async () => {
  upload.mockRejectedValueOnce(new NotSuccessException(500, 'Too dark'))
  await pick('front.jpg')
  expect([side.isEmpty, toast.mock.lastCall![0]]).toEqual([true, 'Too dark'])

  let arrive = (_url: string) => {}
  upload.mockReturnValueOnce(new Promise((done) => (arrive = done)))
  const first = pick('front.jpg')
  // The first upload must be running before the second pick, whose `clear` then drops it. Its
  // address, `papers/1`, arrives last and is ignored.
  await vi.waitFor(() => expect(side.isSending).toBe(true))
  upload.mockResolvedValueOnce('https://papers/2')
  await pick('better.jpg')
  arrive('https://papers/1')
  await first
  expect(side.url).toBe('https://papers/2')
})
