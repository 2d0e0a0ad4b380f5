import { createHash } from 'node:crypto'

/** From where our pages may load what, and who may show them. A feature adds what it needs with `f.pageSource`. */
const standard = {
  'default-src': ["'self'"],
  'script-src': ["'self'", "'wasm-unsafe-eval'"],
  'style-src': ["'self'", "'unsafe-inline'"],
  'img-src': ["'self'", 'data:', 'blob:', 'https:'], // people show pictures from elsewhere
  'media-src': ["'self'", 'data:', 'blob:', 'https:'],
  'font-src': ["'self'", 'data:'],
  'connect-src': ["'self'", 'data:', 'blob:'],
  'worker-src': ["'self'", 'blob:'],
  'frame-src': ["'self'", 'blob:'],
  'object-src': ["'none'"],
  'base-uri': ["'self'"],
  'form-action': ["'self'"],
  'frame-ancestors': ["'self'"],
}
export type PageSource = keyof typeof standard

export function createPageSources() {
  const sources: Record<PageSource, string[]> = structuredClone(standard)
  return {
    /** An empty address, as of a setting that is not set, adds nothing. */
    add: (kind: PageSource, ...addresses: (string | undefined)[]): void => {
      sources[kind].push(...addresses.flatMap(address => (address ? originOf(address) : [])))
    },

    /** The policy for a page, with the scripts that stand in it. */
    policyFor(html: string) {
      const scripts = [...html.matchAll(/<script(?: type="importmap")?>([^]*?)<\/script>/g)].map(([, script = '']) => {
        const hash = createHash('sha256').update(script).digest('base64')
        return `'sha256-${hash}'`
      })
      const all = { ...sources, 'script-src': [...sources['script-src'], ...scripts] }
      return Object.entries(all)
        .map(([kind, from]) => `${kind} ${from.join(' ')}`)
        .join('; ')
    },
  }
}
export type PageSources = ReturnType<typeof createPageSources>

/** Of an address the policy takes the server only: a path or a comma would mean something else there. */
const originOf = (address: string) => (URL.canParse(address) ? new URL(address).origin : address)
