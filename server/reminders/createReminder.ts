import type { ReminderRequest } from '#common/reminders/functions.ts'
import { wrongInput } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { planReminder, timeOfReminder } from '#server/reminders/shared/planReminders.ts'

export async function createReminder({ reminder_id, ...request }: ReminderRequest, c: Changing) {
  const { task_id, source_id, anchor } = request
  const remind_at =
    anchor && task_id ? timeOfReminder(await c.get('Task', task_id), { ...request, anchor }) : request.remind_at
  if (!remind_at || Date.parse(remind_at) < Date.now()) throw wrongInput('Choose a future time.')

  const untied = { anchor: null, offset_hours: null, timezone: null } // a fixed one may take the place of one that was tied
  // A comment is read when it is time: it may have been changed or deleted by then.
  const title = request.source_type === 'task_comment' ? '' : request.title
  const reminder = { ...untied, ...request, title, remind_at, status: 'ACTIVE' } as const
  // Who asks twice for the same is still reminded once.
  const query = { task_id: task_id ?? null, ...(reminder_id ? { id: reminder_id } : { source_id, remind_at }) }
  const [earlier] = await c.asSystem.list('Reminder', { query, limit: 1 })
  const stored = earlier
    ? await c.asSystem.update('Reminder', earlier.id, reminder)
    : await c.asSystem.create('Reminder', reminder)
  await planReminder(c, { account: c.caller.account, reminder: stored.id, remind_at })
  return stored
}
