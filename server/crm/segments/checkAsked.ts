import { flattenConditions } from '#common/automations/model/conditionGroups.ts'
import { closedFields, hiddenNames } from '#common/crm/governance/fieldAccess.ts'
import { fieldsAsked } from '#common/crm/records/list/recordFilters.ts'
import type { SegmentDefinition } from '#common/crm/segments/records.ts'
import { fieldHidden } from '#server/core/errors.ts'
import type { Caller } from '#server/core/reach/callers.ts'

/** Refuses whoever would find customers by a field that they may not see. */
export function checkAsked({ customers, records }: SegmentDefinition, { permissions }: Pick<Caller, 'permissions'>) {
  const closed = closedFields(permissions, 'read')
  if (!closed.length) return
  const ofCustomers = [...closed, ...hiddenNames(permissions, ['CUSTOMER'])]
  const isHidden =
    flattenConditions(customers).some(({ field }) => ofCustomers.includes(field)) ||
    records.some(({ kind, filters }) => {
      const ofRecords = [...closed, ...hiddenNames(permissions, [kind])]
      return fieldsAsked(filters).some(field => ofRecords.includes(field))
    })
  if (isHidden) throw fieldHidden()
}
