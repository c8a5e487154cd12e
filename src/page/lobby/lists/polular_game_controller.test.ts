/*
 * Loads the popular games twice and expects a full first page of 16 to be followed by 16 more.
 */
import { expect, test } from 'vitest'
import { useOperator } from '@/network/test_operator'
import { PolularGameController } from './polular_game_controller'

useOperator()

test('more popular games follow the first page', async () => {
  const { list } = new PolularGameController()
  await list.load()
  expect(list.refreshController.footer).toBe('more')
  await list.loadMore()
  expect(list.rows).toHaveLength(32)
})
