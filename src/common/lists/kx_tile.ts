import { defineComponent, h, type VNodeChild } from 'vue'

interface Tile {
  place: number
  shown: readonly number[]
  rowAt: (index: number) => unknown
  topOf: (index: number) => number
  /** The list's slot, passed as a function. Passed as a slot, it would redraw all tiles whenever the list grows. */
  view: (about: { row: never; index: number }) => unknown
}

/** A tile of `KxRows`, reused for other rows. A scroll redraws only the tiles that get another row. */
export default defineComponent(
  (tile: Tile) => () => {
    const index = tile.shown[tile.place]!
    const view = tile.view({ row: tile.rowAt(index) as never, index }) as VNodeChild
    return h('div', { class: 'kx-tile', style: `transform: translateY(${tile.topOf(index)}px)` }, [view])
  },
  { name: 'KxTile', props: ['place', 'shown', 'rowAt', 'topOf', 'view'] },
)
