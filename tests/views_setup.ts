import { config } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { followScreen } from '@/kernel/screen'
import { vScroll } from '@/kernel/scroll'
import { vField } from '@/kernel/text_field'
import '@/application/style.css'

// The test library replaces transitions by default, but these tests need them.
config.global.stubs = {}
config.global.directives = { field: vField, scroll: vScroll }
followScreen()
// Reports the new size at once. The browser itself would wait for its next frame.
const { viewport } = page
page.viewport = async (width, height) => {
  await viewport(width, height)
  dispatchEvent(new Event('resize'))
}
