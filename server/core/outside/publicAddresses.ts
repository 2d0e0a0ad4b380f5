import type { LookupAddress } from 'node:dns'
import { BlockList, isIP, type LookupFunction } from 'node:net'
import { isNoRecord, openDns } from '#server/core/dns.ts'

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

/**
 * Where a name leads, if that is a public place. It asks the name servers itself: the way of the system, which Node takes otherwise, has
 * room for two names at a time, and whoever names a slow name server would keep everybody's mails and notifications waiting there.
 */
export async function findPublicAddresses(
  host: string,
  nameServer: Parameters<typeof openDns>[0] = {},
): Promise<LookupAddress[]> {
  if (isIP(host)) {
    if (!isPublicAddress(host)) throw notPublic(host)
    return [{ address: host, family: isIP(host) }]
  }
  if (!/\w\.\w/.test(host)) throw notPublic(host) // such as localhost
  const { resolve } = openDns(nameServer)
  const answers = await Promise.allSettled([resolve(host, 'A'), resolve(host, 'AAAA')])
  const found = answers.flatMap(answer => (answer.status === 'fulfilled' ? answer.value : []))
  if (!found.length) {
    const isUnknown = answers.every(answer => answer.status === 'rejected' && isNoRecord(answer.reason))
    throw Object.assign(new Error(`${host} cannot be found.`), { code: isUnknown ? 'ENOTFOUND' : 'EAI_AGAIN' })
  }
  if (!found.every(isPublicAddress)) throw notPublic(host)
  return found.map(address => ({ address, family: isIP(address) }))
}

/** Looks up a name at the moment of connecting, so that it cannot lead elsewhere after it was checked. */
export const lookupPublic: LookupFunction = (host, { all }, answer) => {
  findPublicAddresses(host).then(
    found => (all ? answer(null, found) : answer(null, found[0]!.address, found[0]!.family)),
    (error: Error) => answer(error, []),
  )
}

export const findPublicAddress = async (host: string) => (await findPublicAddresses(host))[0]!.address
