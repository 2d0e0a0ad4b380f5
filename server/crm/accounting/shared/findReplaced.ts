import type { Followed } from '#server/core/feature.ts'

const marks = ['number', 'accountExternalId', 'issuedOn'] as const

/** Those ids by which a source that has begun anew calls other invoices than before: what is known of the earlier ones says nothing of these. */
export const findReplaced = (changes: readonly Followed<'CrmAccountingResource'>[]) =>
  changes.flatMap(({ id, changed }) => {
    const isOther = marks.some(mark => changed[mark]?.from && changed[mark].to)
    return changed.sourceIdentityRevision && isOther ? id : []
  })
