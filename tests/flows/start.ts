import { expect, test } from 'vitest'
import { usePhone } from '../phone'

const phone = usePhone({ locale: 'es-MX' })

test('the first start opens the root page in the language of the device, without an error', async () => {
  await phone.page.getByText('Billetera', { exact: true }).waitFor()
  expect(phone.errors).toEqual([])
})
