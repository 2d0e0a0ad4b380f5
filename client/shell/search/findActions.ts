import type { RowGroup } from '#client/shell/search/FoundRow.tsx'
import { wordsOf } from '#common/core/words.ts'

/** Those of the actions whose name somebody has begun to type, in whichever order of its words. */
export function findActions(groups: readonly RowGroup[], query: string): RowGroup[] {
  const typed = wordsOf(query)
  const isMeant = (name: string) => {
    const words = wordsOf(name)
    return typed.every(part => words.some(word => word.startsWith(part)))
  }
  return groups
    .map(group => ({ ...group, rows: group.rows.filter(({ title, names = [] }) => [title, ...names].some(isMeant)) }))
    .filter(({ rows }) => rows.length > 0)
}
