import type { Plugin } from 'vite'

const POLICY = {
  'default-src': "'self'",
  'script-src': "'self' 'wasm-unsafe-eval'",
  'style-src': "'self' 'unsafe-inline'",
  'img-src': "'self' data: blob: https:",
  'media-src': "'self' blob: https:",
  'font-src': "'self' data:",
  'connect-src': "'self' https: wss: data: blob:",
  'worker-src': "'self' blob:",
  // Games, payments and the operator's own pages.
  'frame-src': 'https: data:',
  'object-src': 'https: data:',
  'base-uri': "'none'",
  'form-action': "'none'",
}

/**
 * Capacitor serves files of the phone and of other servers under the app's own address, too. So scripts must also come
 * from the folder of the built app. Scripts have to pass both policies: `'self'` can't be limited to a folder.
 */
const SCRIPTS = {
  'script-src': "*:*/app/ 'wasm-unsafe-eval'",
  'worker-src': '*:*/app/ blob:',
}

const meta = (policy: Record<string, string>) => ({
  tag: 'meta',
  attrs: {
    'http-equiv': 'Content-Security-Policy',
    content: Object.entries(policy)
      .map((rule) => rule.join(' '))
      .join('; '),
  },
  injectTo: 'head-prepend' as const,
})

/**
 * Restricts what the app's page may load. Only if `VITE_SERVER` is set, as for Android packages: the pages of the
 * stand-in operator use http, which `frame-src` forbids.
 */
export const contentSecurity = (): Plugin => ({
  name: 'content-security',
  apply: 'build',
  transformIndexHtml: () => (process.env.VITE_SERVER ? [meta(POLICY), meta(SCRIPTS)] : []),
})
