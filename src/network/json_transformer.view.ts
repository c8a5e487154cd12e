/*
 * Decodes a large answer twice, with long ids as numbers and then as strings, and counts the
 * workers started.
 */
import { expect, test, vi } from 'vitest'
import { JsonTransformer } from './json_transformer'

test('a large answer with long ids is read exactly, aside from the page', async () => {
  const Real = window.Worker
  const worker = vi.fn(function (...about: ConstructorParameters<typeof Worker>) {
    return new Real(...about)
  })
  vi.stubGlobal('Worker', worker)
  // A row has up to 44 characters, so the 5000 rows come to over 200,000, well above the limit of
  // 100,000.
  const rows = Array.from({ length: 5000 }, (_, i) => `{"id":1780000000000000001,"name":"Row ${i}"}`)
  const read = (await JsonTransformer.decode(`[${rows.join()}]`)) as object[]
  expect(read.at(-1)).toEqual({ id: 1780000000000000001n, name: 'Row 4999' })
  expect(worker).toHaveBeenCalledOnce()
  // The worker fails on the cut text, then the fallback on the page does, and its SyntaxError is
  // what the caller gets.
  await expect(JsonTransformer.decode(`[${rows.join()}`)).rejects.toThrow(SyntaxError)

  worker.mockClear()
  const texts = rows.map((row) => row.replace(/(\d{19})/, '"$1"'))
  await JsonTransformer.decode(`[${texts.join()}]`)
  expect(worker).not.toHaveBeenCalled()
})
