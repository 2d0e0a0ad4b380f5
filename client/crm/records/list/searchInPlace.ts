import type { RecordPlace } from '#client/crm/records/shared/recordGroups.ts'
import type { PageSearchOf } from '#common/core/search.ts'

export type ListSearch = PageSearchOf<'CrmRecord'>

/** The same records, but only those in one stage or status. */
export const searchInPlace = (search: ListSearch, { id, stage }: RecordPlace): ListSearch => ({
  ...search,
  query: { ...search.query, [stage ? 'stage_id' : 'status']: id },
})
