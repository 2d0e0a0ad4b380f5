import type { RowGroup } from '#client/shell/search/FoundRow.tsx'
import { wordsOf } from '#common/core/words.ts'

const meaning = (query: string) => {
  const typed = wordsOf(query)
  return (name: string) => {
    const words = wordsOf(name)
    return typed.every(part => words.some(word => word.startsWith(part)))
  }
}

/** Those of the actions whose name somebody has begun to type, in whichever order of its words. */
export function findActions(groups: readonly RowGroup[], query: string): RowGroup[] {
  const isMeant = meaning(query)
  return groups
    .map(group => ({ ...group, rows: group.rows.filter(({ title, names = [] }) => [title, ...names].some(isMeant)) }))
    .filter(({ rows }) => rows.length > 0)
}

/** The same groups, with what people find by the name that they read before what has another one too. */
export function visibleFirst(groups: readonly RowGroup[], query: string): RowGroup[] {
  const isMeant = meaning(query)
  const rank = ({ title }: RowGroup['rows'][number]) => (isMeant(title) ? 0 : 1)
  return groups
    .map(group => ({ ...group, rows: group.rows.toSorted((one, other) => rank(one) - rank(other)) }))
    .toSorted((one, other) => rank(one.rows[0]!) - rank(other.rows[0]!))
}
