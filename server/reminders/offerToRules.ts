import { addDays } from '#common/core/days.ts'
import { instantIn } from '#common/core/text/timeZones.ts'
import { offerFacts } from '#server/automations/shared/facts.ts'
import { type Around, offerStep } from '#server/automations/shared/steps.ts'
import { createReminder } from '#server/reminders/createReminder.ts'

/** Reminds the person as whom the rule runs. */
async function remind({ c, task, rule, run }: Around, title: string | undefined, at: Date) {
  const about = task
    ? ({ source_type: 'task', source_id: task.id, task_id: task.id } as const)
    : ({ source_type: 'own', source_id: `${run} ${crypto.randomUUID()}` } as const)
  const name = title?.trim() || task?.title || rule.name
  const { id } = await createReminder({ ...about, title: name, remind_at: at.toISOString() }, c)
  return { affected: [{ type: 'reminder', id, label: name }] }
}

offerStep({
  type: 'create_reminder',
  run: ({ title, days }, around) =>
    remind(around, title, instantIn(around.now.timezone, addDays(around.now.day, Number(days) || 1))),
})
offerStep({
  type: 'send_reminder_later',
  run({ hours, days }, around) {
    const later = (Number(hours) || 0) + (Number(days) || 0) * 24 || 1
    return remind(around, undefined, new Date(Date.now() + later * 3_600_000))
  },
})

offerFacts({
  fields: ['reminder_exists'],
  async read({ task }, inside) {
    const reminders = task && (await inside.list('Reminder', { query: { task_id: task.id }, limit: 1 }))
    return { hasReminder: !!reminders?.length }
  },
})
