const joined = /\p{Script=Arabic}/u

/** Letters that join would read as a word, so names in such a script get one. */
export function joinInitials(parts: readonly string[], fallback: string) {
  const letters = parts.map(part => String.fromCodePoint(part.codePointAt(0)!))
  return (joined.test(letters[0] ?? '') ? letters[0]! : letters.join('')).toUpperCase() || fallback
}

/** "Sara Moradi", "Sara Moradi (guest)" and sara.moradi@example.com are SM. */
export function initialsOf(
  name: unknown,
  { letters = 2, fallback = '?' }: { letters?: 1 | 2; fallback?: string } = {},
) {
  const [local = ''] = (typeof name === 'string' ? name : '').trim().split('@')
  const parts = local
    .replace(/[\u2066-\u2069]/g, '') // around a name in other letters than what stands beside it
    .replace(/(?<=\S)\s+\(.*/, '')
    .split(/[\s._-]+/)
    .filter(Boolean)
  return joinInitials(letters === 2 && parts.length > 1 ? [parts[0]!, parts.at(-1)!] : parts.slice(0, 1), fallback)
}
