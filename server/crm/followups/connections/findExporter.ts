import { hasPermission } from '#common/access/permissions.ts'
import type { RecordOf } from '#common/core/records.ts'
import { findRuleManagers } from '#server/automations/shared/findRuleManagers.ts'
import type { Changing } from '#server/core/feature.ts'
import { openColleagues } from '#server/core/reach/colleagues.ts'
import { textIn } from '#server/crm/followups/copy.ts'
import { inEachLanguage, notify } from '#server/notifications/shared/notify.ts'

export const connectionsAddress = '/CRM?section=automations'

/**
 * The person as whom a connection runs, as far as they may still take data out of the CRM. Otherwise it is switched off, and those who
 * manage automations hear of that.
 */
export async function findExporter(c: Changing, { id, name, run_as_email }: RecordOf<'CrmEventConnection'>) {
  const { workspace } = c.caller
  const person = await (await openColleagues(c.queries, workspace)).find(run_as_email)
  const may = (permission: string) => hasPermission(person!.permissions, permission)
  if (person && !person.isPartner && may('crm.access') && may('data.export')) return person
  await c.asSystem.update('CrmEventConnection', id, { active: false })
  await c.start(notify, {
    to: await findRuleManagers(c, workspace),
    event: 'reports',
    type: 'CRM_CONNECTION_DISABLED',
    title: inEachLanguage(language => textIn(language)('Connection disabled')),
    message: inEachLanguage(language =>
      textIn(language)(
        'The connection “{0}” sends nothing any more: the person as whom it runs has left or may no longer export.',
        name,
      ),
    ),
    url: connectionsAddress,
    workspace,
    group: `CrmEventConnection ${id}`,
  })
}
