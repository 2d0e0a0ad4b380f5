import { isIPv6 } from 'node:net'
import { setWithLimit } from '#common/core/setWithLimit.ts'

const MOST_KNOWN = 50_000

/**
 * Counts how often something happens for a key within some time, in memory: servers that share a database count by themselves. False once
 * it was too often.
 */
export function countInWindow(windowMs: number, now = Date.now) {
  const counts = new Map<string, { count: number; since: number }>()
  return (key: string, most: number) => {
    const known = counts.get(key)
    const current = known && now() - known.since < windowMs ? known : { count: 0, since: now() }
    if (current.count >= most) return false
    setWithLimit(counts, key, { ...current, count: current.count + 1 }, MOST_KNOWN)
    return true
  }
}

/** Whoever has an address of the newer sort has billions of them: those of one network count together. */
export function networkOf(address: string) {
  if (!isIPv6(address)) return address
  const plain = /^::ffff:(\d+\.\d+\.\d+\.\d+)$/i.exec(address)?.[1]
  if (plain) return plain
  const [head = '', tail] = address.split('%')[0]!.split('::')
  const parts = (text = '') => (text ? text.split(':') : [])
  const missing = tail === undefined ? 0 : 8 - parts(head).length - parts(tail).length
  const all = [...parts(head), ...Array<string>(Math.max(0, missing)).fill('0'), ...parts(tail)]
  return all
    .slice(0, 4)
    .map(part => Number.parseInt(part, 16).toString(16))
    .join(':')
}
