import { toSlug } from '#common/core/text/toSlug.ts'

/** So long an alias can be. */
const MOST = 72

/** A text as an alias: "@Sales & Ops" is "sales-ops". Of a name in Persian letters nothing is left. */
export const slugTeamAlias = (text: string) => toSlug(text).slice(0, MOST)

/** A short word for a name that has no Latin letters: FNV-1a over its characters. */
export function teamAliasHash(text: string) {
  let hash = 0x811c9dc5
  for (const character of text || 'team') hash = Math.imul(hash ^ character.codePointAt(0)!, 0x01000193)
  return (hash >>> 0).toString(36).slice(0, 7)
}

/** The name by which people mention a new team. No other team has it. */
export function uniqueTeamAlias(name: string, teams: readonly { alias?: string | null }[]) {
  const base = slugTeamAlias(name) || `team-${teamAliasHash(name)}`
  const taken = new Set(teams.map(({ alias }) => slugTeamAlias(alias ?? '')))
  let alias = base
  for (let number = 2; taken.has(alias); number++) {
    const suffix = `-${number}`
    alias = base.slice(0, MOST - suffix.length) + suffix
  }
  return alias
}

const reserved = ['ririda managers', 'lunetrix managers']

/** Teams of these names are never listed. */
export const isReservedTeamName = (name: string) => reserved.includes(name.trim().toLowerCase())
