import { change } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { FieldAccess } from '#common/crm/governance/fieldAccess.ts'

/** What people of a role may do with these fields from now on. `revision` is that of the role, as somebody has looked at it. */
export const saveFieldPolicy =
  change<(input: { role_id: string; revision?: string; fields: Record<string, FieldAccess> }) => RecordOf<'Role'>>()
