import { lookup } from 'node:dns'
import { BlockList, isIP, type LookupFunction } from 'node:net'
import { promisify } from 'node:util'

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

export const notPublic = (host: string) =>
  Object.assign(new Error(`${host} is at no public address.`), { code: 'ENOTPUBLIC' })

/** Looks up a name at the moment of connecting, so that it cannot lead elsewhere after it was checked. */
export const lookupPublic: LookupFunction = (host, options, answer) =>
  lookup(host, { ...options, all: true }, (error, addresses) => {
    const isOpen = !error && addresses.length > 0 && addresses.every(({ address }) => isPublicAddress(address))
    if (!isOpen) return answer(error ?? notPublic(host), [])
    if (options.all) return answer(null, addresses)
    answer(null, addresses[0]!.address, addresses[0]!.family)
  })

/** Where a name leads, if that is a public place. */
export async function findPublicAddress(host: string) {
  const found = await promisify(lookup)(host, { all: true })
  if (!found.length || !found.every(({ address }) => isPublicAddress(address))) throw notPublic(host)
  return found[0]!.address
}
