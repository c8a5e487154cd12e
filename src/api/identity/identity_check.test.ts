/*
 * Runs the identity check from submission to decision against a test operator, including the
 * upload of pictures. Forms are posted to the server directly, `desk` gives the operator its
 * orders, and `level` reads back the state of a step. The tests share the player "ana" and the
 * operator, so what one test submits or orders can still matter in the next, until the last test
 * registers a second player.
 */
import { beforeAll, expect, test } from 'vitest'
import { NotificationRepository } from '@/api/notification/notification_repository'
import { HttpService } from '@/network/http_service'
import { useOperator } from '@/network/test_operator'
import { session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import { KycLevelBean } from './kyc_beans'
import { getImageFileSizeFromUrl, type Loading, uploadImage } from './kyc_pictures'

useOperator()

const post = (path: string, data?: unknown) => HttpService.to.httpClient.post(path, { data })
const desk = (orders: object) => post('/operator/identity', orders)

/**
 * Registers a new account and makes it the session's user, so that later requests belong to it.
 */
async function enter(accountName: string) {
  const form = { accountName, username: accountName, password: 'Secret12', areaCode: 'PH' }
  const { data } = await post('/api/web/register', form)
  session.user = UserModel.fromJson(data.data)
}

async function level(number: 1 | 2) {
  const queryParameters = { level: number }
  const { data } = await HttpService.to.httpClient.get('/api/web/player/getKYC', { queryParameters })
  // Before the first submission `data` is `null`, which is passed on so that a test can tell it
  // from a record.
  return data.data && KycLevelBean.fromJson(data.data)
}

const person = {
  firstName: 'Ana',
  lastName: 'Reyes',
  birthDate: '1990-11-05',
  country: 'PH',
  residentialAddress: '7 Rizal Street',
  city: 'Cebu',
  postalCode: '6000',
  email: 'ana@mail.com',
  mobile: '9191112233',
  mobileArea: '63',
  typeCode: 2,
  idNumber: 'P1234567',
  idValidTimeStart: '2020-01-01',
  idValidTimeEnd: '2099-01-01',
}
/**
 * An accepted form gives 0. `form` is spread last, so each call replaces single fields of an
 * otherwise acceptable person.
 */
const refusalOf = async (form: object) => (await post('/api/web/player/addKYC1', { ...person, ...form })).code

/**
 * `last` sets the final byte, so at the same size equal numbers give identical pictures and
 * different ones don't. `size` must be above 4, or that byte would overwrite the header.
 */
const png = (size: number, last: number) => {
  const bytes = new Uint8Array(size)
  bytes.set([0x89, 0x50, 0x4e, 0x47])
  bytes[size - 1] = last
  return new Blob([bytes])
}

beforeAll(async () => {
  await desk({ after: 0 })
  await enter('ana')
})

test('personal data is reviewed, and a player who is too young is told why', async () => {
  expect(await level(1)).toBeNull()
  expect(await refusalOf({ mobile: '919***2233' })).toBe(10010509)
  expect(await refusalOf({ idNumber: 'P1***567' })).toBe(500)
  expect(await refusalOf({ birthDate: '31-02-1990' })).toBe(500)

  // Someone born on 1 January ten years back is 10 all year, so the case doesn't depend on when it
  // runs.
  expect(await refusalOf({ birthDate: `01-01-${new Date().getFullYear() - 10}` })).toBe(0)
  // The decision may arrive after the submission was answered, hence the polling.
  await expect.poll(() => level(1)).toMatchObject({ auditStatus: 2, remark: expect.stringContaining('18') })
  expect(await new NotificationRepository().getNoticeList()).toMatchObject([
    { type: 'push_kyc_level1_failed' },
  ])

  // A refusal leaves the level open: the form with the right birth date goes through, and the old
  // remark is gone.
  expect(await refusalOf({})).toBe(0)
  await expect.poll(() => level(1)).toMatchObject({ auditStatus: 1, remark: null, firstName: 'Ana' })
})

test('an upload is checked by its content, and its size can be looked up', async () => {
  await expect(uploadImage(new Blob(['text']), 'front.png')).rejects.toThrow('Only PNG')
  // One byte above 5,242,880, with the header of a PNG, so that only the size is at fault.
  await expect(uploadImage(png(5 * 1024 * 1024 + 1, 0), 'front.png')).rejects.toThrow('5 MB')
  const steps: Loading[] = []
  const address = await uploadImage(png(3000, 1), 'front.png', (loading) => steps.push(loading))
  // 3000 / 1024 is 2.93 when rounded.
  expect(steps.at(-1)).toEqual({ descr: '2.93KB', percent: '100.00%' })
  expect(await getImageFileSizeFromUrl(address)).toBe(3000)
  expect(await getImageFileSizeFromUrl(`${address}0`)).toBe(0)
})

test('both sides of a document are needed, and pictures of other players are refused', async () => {
  const handIn = async (frontProof: string, backProof: string) =>
    (await post('/api/web/player/addKYC2', { typeCode: 2, frontProof, backProof })).code
  // `front` and `copy` have the same content, `back` differs.
  const [front, copy, back] = await Promise.all([1, 1, 2].map((last) => uploadImage(png(99, last), 'a.png')))

  expect(await handIn(front!, copy!)).toBe(0)
  await expect.poll(() => level(2)).toMatchObject({ auditStatus: 2, remark: expect.any(String) })
  // Keeps the next submission under review, and during that time a second `handIn` is refused.
  await desk({ outcome: 'waits' })
  expect(await handIn(front!, back!)).toBe(0)
  expect(await handIn(front!, back!)).toBe(500)
  expect(await level(2)).toMatchObject({ auditStatus: 0, remark: null })
  await desk({ account: 'ana', level: 2, outcome: 'passes' })
  expect(await level(2)).toMatchObject({ auditStatus: 1 })

  await enter('ben')
  expect(await refusalOf({ mobile: '9192223344' })).toBe(0)
  // The pictures were uploaded by ana, so ben can't hand them in, although the same pair was
  // accepted from her.
  expect(await handIn(front!, back!)).toBe(500)
})
