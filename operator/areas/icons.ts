import { readFile } from 'node:fs/promises'
import { Page, serve } from '../core'

const drawn = (name: string) =>
  readFile(`node_modules/lucide-static/icons/${name}.svg`, 'utf8').catch(() => null)

serve({
  // Every icon set has the same drawings: the line icons that the app uses, too.
  'GET /api/icon/:set.json': async ({ params, query }) => {
    const name = query.get('icons') ?? ''
    const file = /^[a-z\d-]+$/.test(name) ? await drawn(name) : null
    const lines = file?.replace(/^[^]*?<svg[^>]*>|<\/svg>/g, '').replace(/\s+/g, ' ')
    const body = `<g fill="none" stroke="currentColor" stroke-width="2" stroke-linecap="round" stroke-linejoin="round">${lines}</g>`
    return new Page(
      'application/json',
      JSON.stringify({ prefix: params.set, width: 24, height: 24, icons: lines ? { [name]: { body } } : {} }),
    )
  },
})
