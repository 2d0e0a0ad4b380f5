const classes = ['ABCDEFGHIJKLMNOPQRSTUVWXYZ', 'abcdefghijklmnopqrstuvwxyz', '0123456789', '!@#$%^&*()-_=+[]{};:,.?']
const pool = classes.join('')
const SPAN = 2 ** 32

/** A number from 0 to `count` - 1, each as likely as the others. */
export function secureRandomIndex(count: number) {
  if (!globalThis.crypto?.getRandomValues)
    throw new Error('Secure password generation is not available in this browser.')
  const limit = SPAN - (SPAN % count)
  for (;;) {
    const [value = limit] = crypto.getRandomValues(new Uint32Array(1))
    if (value < limit) return value % count // the rest would make the first numbers likelier
  }
}

const pick = (characters: string) => characters[secureRandomIndex(characters.length)]!

/** A new password with at least one capital and one small letter, one digit and one sign. */
export function generateVaultPassword(length = 24) {
  if (!Number.isInteger(length) || length < classes.length)
    throw new RangeError(`Password length must be an integer of at least ${classes.length}.`)
  const characters = [...classes.map(pick), ...Array.from({ length: length - classes.length }, () => pick(pool))]
  for (let at = characters.length - 1; at > 0; at--) {
    const other = secureRandomIndex(at + 1)
    ;[characters[at], characters[other]] = [characters[other]!, characters[at]!]
  }
  return characters.join('')
}
