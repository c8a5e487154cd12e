/*
 * Checks what the log shows of requests and answers after masking: plain JSON, JSON held as a
 * string in other JSON, and JSON that was cut off.
 */
import { expect, test, vi } from 'vitest'
import { maskAnswer, maskRequest } from './mask'

/**
 * Each call adds a level of escaping: a quote gets one backslash after the first call and three
 * after the second.
 */
const inText = (json: string) => JSON.stringify({ body: json })

test.each([
  ['{"account":"mara","password":"S3cret","normal":0}', '{"account":"mara","password":"***","normal":0}'],
  ['{"password":"S3\\"cret,","x":1}', '{"password":"***","x":1}'],
  ['{"password": "S3cret cut o', '{"password":"***"'],
  ['{"code":123456,"emailCode":"654321"}', '{"code":"***","emailCode":"***"}'],
  [inText('{"token":"S3\\"cret","id":7}'), inText('{"token":"***","id":7}')],
  [inText(inText('{"oldPassword":"S3cret","id":7}')), inText(inText('{"oldPassword":"***","id":7}'))],
  ['{"type":"google","loginInfo":"{\\"sub\\":\\"S3cret\\"}"}', '{"type":"google","loginInfo":"***"}'],
])('a request shows no secret: %s', (json, shown) => expect(maskRequest(json)).toBe(shown))

test('accounts and papers stay out of the log, whatever their fields are called', () => {
  const body = '{"amount":5,"withdrawAccount":"00128","historyAccount":{"name":"Mara"}}'
  for (const path of ['/api/web/pay/exchange', '/api/web/player/addKYC1', '/api/web/player/getKYC'])
    expect([
      maskRequest(body, path),
      maskAnswer('{"code":0,"message":"success","data":{"name":"Mara"}}', path),
    ]).toEqual(['***', '{"code":0,"message":"success","data":***'])
  // Null data hides nothing, and the pattern skips a value that starts with n, so the answer stays
  // readable.
  expect(maskAnswer('{"code":500,"data":null}', '/api/web/pay/exchange')).toBe('{"code":500,"data":null}')
})

test('a build for players tells nothing of them', () => {
  // isPersonal reads PROD at each call, so the stub works after the import and makes any path
  // personal.
  vi.stubEnv('PROD', true)
  expect(maskRequest('{"account":"maria@mail.test"}', '/api/web/login')).toBe('***')
  const answer = '{"code":0,"data":{"email":"maria@mail.test"}}'
  expect(maskAnswer(answer, '/api/web/player/getRwInfo')).toBe('{"code":0,"data":***')
  vi.unstubAllEnvs()
})

// In a request, code may be a one-time code and is masked; in an answer it is the status.
test('an answer keeps its own code', () =>
  expect(maskAnswer('{"code":0,"data":{"id":7,"token":"S3cret"}}')).toBe(
    '{"code":0,"data":{"id":7,"token":"***"}}',
  ))
