import type { publicFetch } from '#server/core/outside/publicFetch.ts'

const MOST_STEPS = 5
const MOST_BYTES = 5_000_000

/** Reads an address, or where it leads to. Each step is a request of its own, so that none ends within our own network. */
export async function follow(address: URL, accept: string, fetch: typeof publicFetch, signal: AbortSignal) {
  let url = address
  for (let step = 0; step <= MOST_STEPS; step++) {
    if (url.protocol === 'http:') url.protocol = 'https:'
    const headers = { accept, 'user-agent': 'Ririda (link preview)' }
    const answer = await fetch(url.href, { headers, signal, most: MOST_BYTES })
    if (answer.ok) return { answer, url }
    const next = answer.headers.get('location')
    if (answer.status >= 400 || !next) break
    url = new URL(next, url)
  }
  throw new Error(`${address.host} leads to no page.`)
}
