/** A name as some field of a record holds it. Two fields that were joined count as the surest kind. */
export type NameCandidate = readonly [kind: string, value: unknown]

export const normalizeNameText = (value: unknown) =>
  typeof value === 'string' ? value.replace(/[\s\p{Cc}]+/gu, ' ').trim() : ''

const kinds: Record<string, number> = { joined_name: 28, full_name: 24, fullName: 24, display_name: 18, name: 12 }
const placeholders = ['ririda user', 'guest', 'user']

/** How much a text looks like a person's name, rather than an address or something that stands in for one. */
export function displayNameScore(value: unknown, kind: string, email: string) {
  const name = normalizeNameText(value)
  if (!name) return -Infinity
  const lower = name.toLowerCase()
  if (placeholders.includes(lower)) return -1000
  const words = name.split(' ').map(word => word.replace(/[^\p{L}\p{N}]/gu, '').length)
  const address = email.trim().toLowerCase()
  let score = kinds[kind] ?? 0
  if (words.length > 1) score += 70
  if (words.length > 1 && words.every(length => length > 1)) score += 35
  if (words.includes(1)) score -= 28
  if (!name.includes('@')) score += 18
  if (!/[._]/.test(name)) score += 12
  if (address && [address, address.split('@')[0]].includes(lower)) score -= 90
  return (
    score +
    Math.min(
      20,
      words.reduce((sum, length) => sum + length, 0),
    )
  )
}

export function bestDisplayName(candidates: readonly NameCandidate[], fallback = '') {
  // Mostly there is nothing to choose from, and a workspace can have thousands of people.
  const named = candidates.filter(([, value]) => value)
  const only = named.length === 1 ? normalizeNameText(named[0]![1]) : ''
  if (only) return fallback && placeholders.includes(only.toLowerCase()) ? fallback : only
  let best = { name: fallback, score: -1000 }
  for (const [kind, value] of candidates) {
    const score = displayNameScore(value, kind, fallback)
    if (score > best.score || (score === best.score && !best.name)) best = { name: normalizeNameText(value), score }
  }
  return best.name
}

type Fields = Record<string, unknown>

function candidatesOf(record: Fields): NameCandidate[] {
  const part = (...fields: string[]) => fields.map(field => normalizeNameText(record[field])).find(Boolean)
  const first = part('first_name', 'firstName', 'given_name', 'givenName')
  const last = part('last_name', 'lastName', 'family_name', 'familyName')
  return [
    ['joined_name', [first, last].filter(Boolean).join(' ')],
    ...['fullName', 'full_name', 'display_name', 'name'].map(field => [field, record[field]] as const),
  ]
}

/** The best name that a record of a person holds: some have it in parts, some have only an address. */
export function userDisplayName(user: object | null | undefined, fallback = '') {
  const record = (user ?? {}) as Fields
  return bestDisplayName([...candidatesOf(record), ...candidatesOf((record.profile ?? {}) as Fields)], fallback)
}
