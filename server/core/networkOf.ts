import { isIPv6 } from 'node:net'

/**
 * Whoever has an address of the newer sort has billions of them: those of one network count together. A home may have 256 such networks,
 * which the first 56 bits name.
 */
export function networkOf(address: string) {
  if (!isIPv6(address)) return address
  const plain = /^::ffff:(\d+\.\d+\.\d+\.\d+)$/i.exec(address)?.[1]
  if (plain) return plain
  const [head = '', tail] = address.split('%')[0]!.split('::')
  const parts = (text = '') => (text ? text.split(':') : [])
  const missing = tail === undefined ? 0 : 8 - parts(head).length - parts(tail).length
  const all = [...parts(head), ...Array<string>(Math.max(0, missing)).fill('0'), ...parts(tail)]
  const numbers = all.slice(0, 4).map(part => Number.parseInt(part, 16))
  return [...numbers.slice(0, 3), numbers[3]! >> 8].map(number => number.toString(16)).join(':')
}
