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

/** What the app's page may load, in packages: in a browser the operator's pages are its frames and follow its rules. */
export const contentSecurity = (): Plugin => ({
  name: 'content-security',
  apply: 'build',
  transformIndexHtml: () =>
    process.env.VITE_SERVER
      ? [
          {
            tag: 'meta',
            attrs: {
              'http-equiv': 'Content-Security-Policy',
              content: Object.entries(POLICY)
                .map((rule) => rule.join(' '))
                .join('; '),
            },
            injectTo: 'head-prepend',
          },
        ]
      : [],
})
