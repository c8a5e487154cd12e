/*
 * Opens the lookup dialog in the app's layers, enters a copied bet ID, and checks what the
 * callback receives and which kind of bet the dialog then shows.
 */
import { expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import Layers from '@/kernel/layers.vue'
import { navigator } from '@/kernel/navigator'
import BetLookupDialog from './bet_lookup_dialog.vue'

test('a bet can be found by its copied text', async () => {
  const onLookup = vi.fn().mockResolvedValue(undefined)
  const { getByLabelText, getByRole, getByText } = await render(Layers)
  const { layer } = navigator.dialog(BetLookupDialog, { betType: 'casino', orderNo: '', onLookup })
  // The text names its own kind, which wins over the 'casino' that the dialog was opened with. The
  // trailing space must not reach the callback.
  await getByLabelText('Bet ID').fill('sport:1048211790000 ')
  await getByRole('button', { name: 'Lookup' }).click()
  expect(onLookup).toHaveBeenCalledExactlyOnceWith('sports', '1048211790000')
  await expect.element(getByText('Sports')).toBeVisible()
  layer.close()
  navigator.remove(layer)
})
