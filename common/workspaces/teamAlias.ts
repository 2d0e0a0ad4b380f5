import { freeName } from '#common/core/text/freeName.ts'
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
  const taken = teams.map(({ alias }) => slugTeamAlias(alias ?? ''))
  return freeName(slugTeamAlias(name) || `team-${teamAliasHash(name)}`, taken, MOST)
}

const reserved = ['ririda managers', 'lunetrix managers']

/** Teams of these names are never listed. */
export const isReservedTeamName = (name: string) => reserved.includes(name.trim().toLowerCase())
