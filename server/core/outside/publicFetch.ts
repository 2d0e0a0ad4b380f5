import { request } from 'node:https'
import { isIP } from 'node:net'
import { arrayBuffer } from 'node:stream/consumers'
import { isPublicAddress, lookupPublic, notPublic } from '#server/core/outside/publicAddresses.ts'

interface Asked {
  method?: string
  headers?: Record<string, string>
  body?: string | URLSearchParams | Uint8Array
  signal?: AbortSignal
  /** How many bytes an answer can have. */
  most?: number
}

/** Whoever sends a little now and then would keep us for ever. */
const MOST_MS = 30_000

/** Asks an address that somebody has typed in: encrypted, nowhere inside our own network, and without being led on. */
export function publicFetch(address: string, { method = 'GET', headers, body, signal, most = 1_000_000 }: Asked = {}) {
  return new Promise<Response>((resolve, reject) => {
    const { protocol, hostname } = new URL(address)
    const host = hostname.replace(/^\[|\]$/g, '')
    if (protocol !== 'https:' || (isIP(host) && !isPublicAddress(host))) return reject(notPublic(host))
    const asking = request(address, { method, headers, signal, lookup: lookupPublic, timeout: 10_000 }, answer => {
      let size = 0
      answer.on('data', (part: Buffer) => {
        size += part.length
        if (size > most) asking.destroy(new Error(`${host} says too much.`))
      })
      arrayBuffer(answer).then(said => {
        const { statusCode: status = 500, headers } = answer
        const isEmpty = [204, 205, 304].includes(status)
        const known = { 'content-type': headers['content-type'] ?? '', location: headers.location ?? '' }
        resolve(new Response(isEmpty ? null : said, { status, headers: known }))
      }, reject)
    })
    const stop = () => asking.destroy(new Error(`${host} does not answer.`))
    const end = setTimeout(stop, MOST_MS)
    asking.on('timeout', stop)
    asking.on('close', () => clearTimeout(end))
    asking.on('error', reject)
    asking.end(body instanceof URLSearchParams ? body.toString() : body)
  })
}
