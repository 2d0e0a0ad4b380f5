import { closedFields } from '#common/crm/governance/fieldAccess.ts'
import { readMark } from '#common/crm/properties/ownField.ts'
import type { InWorkspace } from '#server/core/records/rules.ts'

/** Lists are limited by what people have filled in for each, but not by a property from which a role is kept. */
export const markedByProperties: InWorkspace<'CrmProduct'>['marked'] = {
  by: 'CrmPropertyValue',
  isHidden: (mark, { permissions }) => closedFields(permissions, 'read').includes(readMark(mark).name),
}
