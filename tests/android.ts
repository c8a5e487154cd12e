import { execFile } from 'node:child_process'
import { mkdtempSync, readFileSync, writeFileSync } from 'node:fs'
import type { AddressInfo } from 'node:net'
import { promisify } from 'node:util'
import { chromium, type Page } from 'playwright'
import { preview } from 'vite'
import { inject } from 'vitest'
import { findChromium } from '../build/chromium.js'
import { readJson, writeJson } from '@/kernel/json'
import { waitForSlides } from './phone'

const BRIDGE = 'node_modules/@capacitor/android/capacitor/src/main/assets/native-bridge.js'
const PHOTO = '/data/user/0/com.nimbra.game/cache/photo.png'

/** The error of a plug-in that refuses a call. */
export class Refusal extends Error {
  constructor(readonly code: string) {
    super(code)
  }
}

// oxlint-disable-next-line typescript/no-explicit-any
type Plugin = Record<string, (options: any) => unknown>
interface Call {
  callbackId: string
  pluginId: string
  methodName: string
  options: { eventName?: string }
}
const methodsOf = (plugin: Plugin) => [
  ...Object.keys(plugin).map((name) => ({ name, rtype: 'promise' })),
  { name: 'addListener', rtype: 'callback' },
  { name: 'removeListener', rtype: 'none' },
]

/** Builds the app's files as in the package, except that they allow http, for the operator on this computer. */
async function buildPackage(outDir: string, server: string) {
  const env = { ...process.env, NODE_ENV: 'production', VITE_SERVER: server }
  const call = ['node_modules/vite/bin/vite.js', 'build', '--logLevel', 'error', '--outDir', outDir]
  // Without `--bypass-lock`, this would fail while another build of the project runs.
  await promisify(execFile)(process.execPath, [...call, '--bypass-lock'], { env })
  const start = `${outDir}/index.html`
  const html = readFileSync(start, 'utf8').replaceAll('https:', 'https: http:').replaceAll('wss:', 'wss: ws:')
  writeFileSync(start, html)
}

/**
 * Runs the Android package in a browser: on Capacitor's own bridge, with simulated plug-ins. A test may replace the
 * methods of a plug-in. Plug-ins that are missing here are missing for the app, too.
 */
export async function startAndroid() {
  // Inside the folder of the built app, which is deleted after the tests.
  const outDir = mkdtempSync(`${inject('app')}/package-`)
  const settings = { port: 0, strictPort: false }
  const server = await preview({ logLevel: 'error', build: { outDir }, preview: settings })
  const { port } = server.httpServer.address() as AddressInfo
  const operator = `http://localhost:${port}`
  const origin = `http://phone.localhost:${port}`
  const args = [
    '--disable-background-networking',
    '--disable-component-update',
    '--disable-sync',
    '--mute-audio',
  ]
  const [browser] = await Promise.all([
    chromium.launch({ executablePath: findChromium(), args }),
    buildPackage(outDir, operator),
  ])
  const screen = { viewport: { width: 375, height: 812 }, isMobile: true, hasTouch: true }
  const context = await browser.newContext({ ...screen, baseURL: operator, locale: 'en-US' })
  waitForSlides(context)

  let page: Page
  const preferences = new Map<string, string>()
  const secrets = new Map<string, string>()
  const files = new Map<string, Buffer>()
  /** Finds a file. A path without a folder has to begin with "file://". */
  const fileAt = ({ path, directory }: { path: string; directory?: string }) => {
    const file = directory ? `/data/${path}` : path.replace(/^file:\/\/|^/, (scheme) => (scheme ? '' : '?'))
    if (!files.has(file)) throw new Refusal('OS-PLUG-FILE-0008')
    return file
  }

  const plugins = {
    AppLauncher: { openUrl: () => ({ completed: true }) },
    App: {
      getInfo: () => ({ id: 'com.nimbra.game', version: '1.0.0' }),
      minimizeApp() {},
    },
    Camera: {
      async getPhoto() {
        files.set(PHOTO, await page.screenshot())
        return { path: `file://${PHOTO}`, webPath: `${origin}/_capacitor_file_${PHOTO}` }
      },
    },
    CapgoInAppBrowser: {
      openWebView: () => ({ id: 'outside' }),
      updateDimensions() {},
      show() {},
      hide() {},
      close() {},
    },
    CapacitorHttp: {
      async request({ url, method, headers, data, dataType }) {
        // Leaves out the content type of forms: Playwright adds one, with the boundary between the form's fields.
        const content = dataType ? { multipart: formOf(data) } : { data: data as string }
        if (dataType) delete headers['Content-Type']
        const answer = await context.request.fetch(url, { method, headers, ...content })
        const text = await answer.text()
        const isJson = answer.headers()['content-type']?.includes('application/json')
        return { status: answer.status(), headers: answer.headers(), data: isJson ? readJson(text) : text }
      },
    },
    Device: {
      getId: () => ({ identifier: 'a1b2c3d4e5f60718' }),
      getInfo: () => ({ model: 'SM-A155F', osVersion: '14' }),
      getLanguageTag: () => ({ value: 'en-US' }),
    },
    Filesystem: {
      getUri: ({ path }) => ({ uri: `file:///data/${path}` }),
      stat: (at) => ({ type: fileAt(at) && 'file' }),
      deleteFile: (at) => void files.delete(fileAt(at)),
      writeFile: ({ path, data }) => void files.set(`/data/${path}`, Buffer.from(data, 'base64')),
      readdir: () => ({ files: [] }),
    },
    Network: { getStatus: () => ({ connected: true, connectionType: 'wifi' }) },
    Preferences: {
      keys: () => ({ keys: [...preferences.keys()] }),
      get: ({ key }) => ({ value: preferences.get(key) }),
      set: ({ key, value }) => void preferences.set(key, value),
      remove: ({ key }) => void preferences.delete(key),
    },
    ScreenOrientation: { lock() {} },
    SecureStorage: {
      internalGetPrefixedKeys: () => ({ keys: [...secrets.keys()] }),
      internalGetItem: ({ prefixedKey }) => ({ data: secrets.get(prefixedKey) ?? null }),
      internalSetItem: ({ prefixedKey, data }) => void secrets.set(prefixedKey, data),
      internalRemoveItem: ({ prefixedKey }) => ({ success: secrets.delete(prefixedKey) }),
    },
    TextZoom: { getPreferred: () => ({ value: 1 }), set() {} },
  } satisfies Record<string, Plugin>

  const headers = Object.entries(plugins).map(([name, plugin]) => ({ name, methods: methodsOf(plugin) }))
  await context.addInitScript(`if (location.origin === '${origin}') {
    androidBridge = { postMessage: toNative }
    CapacitorHttpAndroidInterface = { isEnabled: () => true }
    WEBVIEW_SERVER_URL = location.origin
    ${readFileSync(BRIDGE, 'utf8')}
    Capacitor.PluginHeaders = ${JSON.stringify(headers)}
  }`)

  const listeners = new Map<string, string>()
  const sendToApp = (message: object) =>
    page.evaluate((data) => androidBridge!.onmessage({ data }), writeJson(message)).catch(() => {})
  await context.exposeFunction('toNative', async (text: string) => {
    const { options, ...call } = JSON.parse(text) as Call
    const { pluginId, methodName, callbackId } = call
    if (methodName === 'addListener')
      return void listeners.set(`${pluginId} ${options.eventName}`, callbackId)
    if (methodName === 'removeListener') return
    try {
      const data = await (plugins as Record<string, Plugin>)[pluginId]![methodName]!(options)
      await sendToApp({ ...call, save: false, success: true, data })
    } catch (error) {
      const { message, code } = error as Refusal
      await sendToApp({ ...call, save: false, success: false, error: { message, code } })
    }
  })

  const faults: string[] = []
  context.on('weberror', (fault) => faults.push(String(fault.error())))
  const astray: string[] = []
  await context.route(`${origin}/**`, async (route) => {
    const { pathname, searchParams } = new URL(route.request().url())
    const [, path] = pathname.split('/_capacitor_file_')
    if (path) {
      const file = files.get(decodeURIComponent(path))
      return route.fulfill(file ? { body: file, contentType: 'image/png' } : { status: 404 })
    }
    if (pathname === '/_capacitor_http_interceptor_')
      return route.fulfill({ response: await context.request.get(searchParams.get('u')!) })
    if (!/^\/(api|operator)/.test(pathname)) return route.continue()
    astray.push(pathname)
    return route.fulfill({ status: 404 })
  })
  // Without this cookie, the pop-ups of the home page would cover what a test taps first.
  await context.addCookies([{ name: 'popups', value: 'seen', url: operator }])

  return {
    plugins,
    files,
    operator,
    /** The paths that the app has requested from the phone by mistake, instead of the operator. */
    astray,
    /** Uncaught errors of the app. */
    faults,
    request: context.request,
    /** Starts or restarts the app. What it has stored on the phone stays. */
    async start() {
      await page?.close()
      listeners.clear()
      page = await context.newPage()
      page.setDefaultTimeout(30_000)
      await page.goto(origin)
      return page
    },
    /** Sends the app an event of a plug-in, as soon as it listens to such events. */
    async emit(plugin: string, event: string, data = {}) {
      const name = `${plugin} ${event}`
      while (!listeners.has(name)) await new Promise((done) => setTimeout(done, 50))
      await sendToApp({ callbackId: listeners.get(name), success: true, data })
    },
    async end() {
      await Promise.all([browser.close(), server.close()])
    },
  }
}

type Field = { key: string; value: string; fileName?: string; contentType: string }
const formOf = (fields: Field[]) =>
  Object.fromEntries(
    fields.map(({ key, value, fileName: name, contentType: mimeType }) => [
      key,
      name ? { name, mimeType, buffer: Buffer.from(value, 'base64') } : value,
    ]),
  )
