import { closedFields } from '#common/crm/governance/fieldAccess.ts'
import { asksForClosed } from '#common/crm/segments/asksForClosed.ts'
import type { SegmentDefinition } from '#common/crm/segments/records.ts'
import { fieldHidden } from '#server/core/errors.ts'
import type { Caller } from '#server/core/reach/callers.ts'

/** Refuses whoever would find customers by a field that they may not see. */
export function checkAsked(definition: SegmentDefinition, { permissions }: Pick<Caller, 'permissions'>) {
  if (asksForClosed(definition, closedFields(permissions, 'read'))) throw fieldHidden()
}
