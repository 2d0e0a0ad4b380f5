import type { AutomationAction } from '#common/automations/model/rule.ts'
import { namedVariables } from '#common/automations/model/unknownVariables.ts'
import type { RecordOf } from '#common/core/records.ts'
import { accessOf } from '#common/crm/governance/fieldAccess.ts'
import { fieldsOf } from '#common/crm/records/fields.ts'

/** The variables that name a field from which roles can be kept. */
const variables: Readonly<Record<string, string>> = { amount: 'record.amount', owner_email: 'record.owner' }

/** What the texts of these steps tell everybody who reads them, with the roles that do not see it otherwise. */
export function toldFields(
  actions: readonly AutomationAction[],
  roles: readonly Pick<RecordOf<'Role'>, 'name' | 'field_permissions'>[],
) {
  const named = namedVariables(actions).map(([, variable]) => variable)
  return fieldsOf('DEAL').flatMap(({ name, title }) => {
    if (!named.includes(variables[name] ?? '')) return []
    const unseeing = roles.filter(role => !accessOf(role.field_permissions, name).read)
    return unseeing.length ? { title, roles: unseeing.map(role => role.name) } : []
  })
}
