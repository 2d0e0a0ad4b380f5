import { timingSafeEqual } from 'node:crypto'

const bytesOf = (secret: string | Buffer) => (typeof secret === 'string' ? Buffer.from(secret) : secret)

/** Whether somebody has shown the right signature, word or hash. How long that takes does not tell how much of it was right. */
export function isSameSecret(given: string | Buffer, right: string | Buffer) {
  const [one, other] = [bytesOf(given), bytesOf(right)]
  return one.length === other.length && timingSafeEqual(one, other)
}
