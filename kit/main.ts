import { createApp } from 'vue'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import { followScreen } from '@/kernel/screen'
import { vScroll } from '@/kernel/scroll'
import { vField } from '@/kernel/text_field'
import { navigator } from '@/kernel/navigator'
import { onBackKey } from '@/platform/back_key'
import App from '@/application/app.vue'
import { setLocale } from '@/translation/message'
import '@/application/style.css'

// `kit.html?lang=ar&only=button` shows the app's basic views in Arabic, and only those with "button" in their file
// name.
const query = new URLSearchParams(location.search)

followScreen()
await KxSharedPrefsUtil.init()
await setLocale(query.get('lang') ?? 'en', '')
navigator.to(() => import('./kit_page.vue'), { only: query.get('only') ?? '' }, { name: '/root' })
onBackKey(() => navigator.systemBack())
createApp(App).directive('field', vField).directive('scroll', vScroll).mount('#app')
