import type { Records } from '#common/core/records.ts'
import type { ImportDecision, ImportLikeness, ImportRowKind } from '#common/crm/imports/records.ts'

const usual: Record<ImportRowKind, ImportDecision> = {
  CUSTOMER: 'CREATE',
  PRODUCT: 'CREATE',
  HISTORY: 'HISTORY',
  RELATIONSHIP: 'RELATE',
}

/** The source means somebody by this who was erased: nobody brings them back. */
export const isOfErased = (likeness?: ImportLikeness | null) => likeness?.by === 'SOURCE' && likeness.name === undefined

/**
 * What becomes of a row that somebody accepts with others. What is there already stays as it is, but for products whose newer prices
 * somebody brings.
 */
export function usualDecision({ kind, likeness }: Pick<Records['CrmImportRow'], 'kind' | 'likeness'>, updates = false) {
  if (isOfErased(likeness)) return 'SKIP'
  if (updates && kind === 'PRODUCT' && likeness?.id) return 'UPDATE'
  return ['SOURCE', 'NAME', 'CODE'].includes(likeness?.by ?? '') && usual[kind] === 'CREATE' ? 'LINK' : usual[kind]
}
