import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vite'
import { coinsAndFlags } from './build/coins_and_flags.ts'
import { contentSecurity } from './build/content_security.ts'
import { designUnits } from './build/design_units.ts'
import { keptFiles } from './build/kept_files.ts'
import { licenses } from './build/licenses.ts'
import { oldestWebView } from './build/oldest_web_view.ts'
import { operator } from './operator/index.ts'

const port = Number(process.env.PORT) || 5173
// If no server is set, the stand-in operator answers the app, and its sample chat is the live support.
if (!process.env.VITE_SERVER)
  for (const chat of ['VITE_CHAT_10', 'VITE_CHAT_11']) process.env[chat] ??= '/operator/live_chat'
const rolldownOptions = { checks: { bundlerTimings: false } }

export default defineConfig({
  // A missing file is answered with a 404, not with the start page.
  appType: 'mpa',
  plugins: [vue(), operator(), coinsAndFlags(), contentSecurity(), keptFiles(), licenses()],
  worker: { plugins: () => [licenses()], rolldownOptions },
  resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  css: { postcss: { plugins: [oldestWebView, designUnits] } },
  server: { port, strictPort: true },
  preview: { port, strictPort: true },
  // Bundles all dependencies at the start. If one were found later, the open page or test would be reloaded.
  optimizeDeps: { entries: ['src/**/*.{ts,vue}'], include: ['fflate'] },
  cacheDir: `node_modules/.vite/${port}`,
  build: {
    assetsDir: 'app',
    target: 'chrome102',
    chunkSizeWarningLimit: 1200,
    rolldownOptions,
  },
})
