import { lookup } from 'node:dns'
import { request } from 'node:https'
import { BlockList, isIP, type LookupFunction } from 'node:net'
import { text } from 'node:stream/consumers'

/** Addresses of version 4 that lie in no public network. */
const closed = new BlockList()
for (const [net, prefix] of [
  ['0.0.0.0', 8],
  ['10.0.0.0', 8],
  ['100.64.0.0', 10],
  ['127.0.0.0', 8],
  ['169.254.0.0', 16],
  ['172.16.0.0', 12],
  ['192.0.0.0', 24],
  ['192.0.2.0', 24],
  ['192.88.99.0', 24],
  ['192.168.0.0', 16],
  ['198.18.0.0', 15],
  ['198.51.100.0', 24],
  ['203.0.113.0', 24],
  ['224.0.0.0', 3],
] as const)
  closed.addSubnet(net, prefix)
/** Of version 6 only these are public, without those that stand for addresses of version 4 or for examples. */
const open6 = new BlockList()
open6.addSubnet('2000::', 3, 'ipv6')
const closed6 = new BlockList()
for (const [net, prefix] of [
  ['2001::', 23],
  ['2001:db8::', 32],
  ['2002::', 16],
] as const)
  closed6.addSubnet(net, prefix, 'ipv6')

export const isPublicAddress = (address: string) =>
  isIP(address) === 4
    ? !closed.check(address)
    : isIP(address) === 6 && open6.check(address, 'ipv6') && !closed6.check(address, 'ipv6')

const refused = (host: string) => new Error(`${host} is at no public address.`)

/** Looks up a name at the moment of connecting, so that it cannot lead elsewhere after it was checked. */
const lookupPublic: LookupFunction = (host, options, answer) =>
  lookup(host, { ...options, all: true }, (error, addresses) => {
    const isOpen = !error && addresses.length > 0 && addresses.every(({ address }) => isPublicAddress(address))
    if (!isOpen) return answer(error ?? refused(host), [])
    if (options.all) return answer(null, addresses)
    answer(null, addresses[0]!.address, addresses[0]!.family)
  })

interface Asked {
  method?: string
  headers?: Record<string, string>
  body?: unknown
  signal?: AbortSignal
}

/** Asks an address that somebody has typed in: encrypted, nowhere inside our own network, and without being led on. */
export function publicFetch(address: string, { method = 'GET', headers, body, signal }: Asked = {}) {
  return new Promise<Response>((resolve, reject) => {
    const { protocol, hostname } = new URL(address)
    const host = hostname.replace(/^\[|\]$/g, '')
    if (protocol !== 'https:' || (isIP(host) && !isPublicAddress(host))) return reject(refused(host))
    const asking = request(address, { method, headers, signal, lookup: lookupPublic, timeout: 10_000 }, answer => {
      let size = 0
      answer.on('data', (part: Buffer) => {
        size += part.length
        if (size > 1_000_000) asking.destroy(new Error(`${host} says too much.`))
      })
      text(answer).then(said => {
        const { statusCode: status = 500, headers } = answer
        const isEmpty = [204, 205, 304].includes(status)
        const type = headers['content-type'] ?? ''
        resolve(new Response(isEmpty ? null : said, { status, headers: { 'content-type': type } }))
      }, reject)
    })
    asking.on('timeout', () => asking.destroy(new Error(`${host} does not answer.`)))
    asking.on('error', reject)
    asking.end(body instanceof URLSearchParams || typeof body === 'string' ? body.toString() : undefined)
  })
}
