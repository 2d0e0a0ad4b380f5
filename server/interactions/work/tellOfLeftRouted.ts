import { groupBy } from '#common/core/groupBy.ts'
import type { RecordOf } from '#common/core/records.ts'
import { findPeople } from '#server/core/accounts/accounts.ts'
import type { Changing } from '#server/core/feature.ts'
import { findWhomToTell } from '#server/core/reach/findWhomToTell.ts'
import { findRouted } from '#server/interactions/shared/findRoutedTasks.ts'
import { textIn } from '#server/interactions/work/copy.ts'
import { inEachLanguage, notify } from '#server/notifications/shared/notify.ts'

/**
 * Somebody hears which tasks of a partner wait for nobody now that those who had them are gone. Where these were not named to the partner, the
 * tasks themselves don't say whose they were.
 */
export async function tellOfLeftRouted(members: RecordOf<'WorkspaceMembership'>[], c: Changing) {
  for (const { user_email: email } of members) {
    const reader = await findWhomToTell(email, c)
    const theirs = reader && c.as(reader)
    const shared = theirs ? await findRouted(theirs, email) : []
    if (!theirs || !shared.length) continue
    const query = { id: shared.map(({ task_id }) => task_id), is_completed: false, is_archived: false }
    const tasks = await theirs.everywhere.list('Task', { query, projection: 'task_load', limit: shared.length })
    const open = new Set(tasks.map(({ id }) => id))
    const left = shared.filter(({ task_id }) => open.has(task_id))
    const [person] = await findPeople(c.queries, [email])
    for (const [interaction, { length }] of groupBy(left, ({ interaction_id }) => interaction_id))
      await c.start(notify, {
        to: [reader.account],
        event: 'approvals',
        type: 'SHARED_TASKS_LEFT',
        title: inEachLanguage(language =>
          textIn(language)('Shared tasks of {0} wait for somebody else: {1}', person?.full_name || email, length),
        ),
        message: inEachLanguage(language => textIn(language)('Choose who does them now.')),
        url: `/MyTasks?interaction=${interaction}`,
        workspace: c.caller.workspace,
      })
  }
}
