import { config } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { followScreen } from '@/kernel/screen'
import { vScroll } from '@/kernel/scroll'
import { vField } from '@/kernel/text_field'
import '@/application/style.css'

// The kit stubs transitions; here they are part of what is tested.
config.global.stubs = {}
config.global.directives = { field: vField, scroll: vScroll }
followScreen()
// The browser tells of a new size only with its next frame.
const { viewport } = page
page.viewport = async (width, height) => {
  await viewport(width, height)
  dispatchEvent(new Event('resize'))
}
