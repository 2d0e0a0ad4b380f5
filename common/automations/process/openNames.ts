import { wordsOf } from '#common/core/words.ts'

/** So many people share no name of whom somebody could mean one. */
const MOST_NAMED = 20

/** Finds people by what others call them. */
export function openNames(people: readonly { email: string; full_name?: string | null }[]) {
  const known = people.map(({ email, full_name }) => ({
    email,
    address: email.toLowerCase(),
    names: wordsOf(full_name ?? '').filter(name => name.length > 1),
  }))
  const all = new Set(known.flatMap(({ names }) => names))

  /** Those of whom a name stands there, or the address. Of two who share it, the person chooses. */
  function find(text: string) {
    const words = new Set(wordsOf(text))
    const written = text.includes('@') ? text.toLowerCase() : ''
    const found = known
      .map(({ email, address, names }) => ({
        email,
        names: written.includes(address) ? [address] : names.filter(name => words.has(name)),
      }))
      .filter(({ names }) => names.length)
    if (found.length > MOST_NAMED) return []
    return found.filter(({ email, names }) =>
      found.every(
        other =>
          other.email === email || names.length > other.names.length || !names.some(name => other.names.includes(name)),
      ),
    )
  }
  return { find, isName: (word: string) => wordsOf(word).some(part => all.has(part)) }
}
