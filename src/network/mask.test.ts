import { expect, test } from 'vitest'
import { maskAnswer, maskRequest } from './mask'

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

test('an answer keeps its own code', () =>
  expect(maskAnswer('{"code":0,"data":{"id":7,"token":"S3cret"}}')).toBe(
    '{"code":0,"data":{"id":7,"token":"***"}}',
  ))
