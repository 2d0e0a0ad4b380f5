const address = /[\p{L}\d._%+-]{1,64}@[\p{L}\d.-]{1,255}/gu
/** Phone numbers, accounts and the like. */
const number = /\+?\p{Nd}[\p{Nd} ()/-]{6,30}\p{Nd}/gu
const GAP = '…'

/** A text in which these people and companies, addresses and long numbers are left out. */
export function withoutNames(text: string, names: readonly string[]) {
  const words = names.flatMap(name => [name, ...name.split(/[\s._-]+/)]).filter(word => word.trim().length > 2)
  // The longest first: of a whole name, no part is to stay.
  const wanted = [...new Set(words)]
    .toSorted((one, other) => other.length - one.length)
    .map(word => word.trim().replace(/[\\^$.*+?()[\]{}|/]/g, '\\$&'))
  const plain = text.replace(address, GAP).replace(number, GAP)
  return wanted.length
    ? plain.replace(new RegExp(`(?<![\\p{L}\\p{N}])(${wanted.join('|')})(?![\\p{L}\\p{N}])`, 'giu'), GAP)
    : plain
}
