import { z } from 'zod'
import { formatDate } from '#common/core/text/dates.ts'
import { instantIn } from '#common/core/text/timeZones.ts'
import { offerAction } from '#server/assistant/shared/actions.ts'
import { wrongInput } from '#server/core/errors.ts'
import { day, dayTime, timeZone } from '#server/core/inputs.ts'
import { textIn } from '#server/reminders/copy.ts'
import { createReminder } from '#server/reminders/createReminder.ts'

const payload = {
  title: z.string().trim().min(1).max(1000),
  day,
  time: dayTime.default('09:00').describe('The time of day of the person, such as 09:00.'),
  time_zone: timeZone.default('UTC').describe('Leave it out: it is that of the person.'),
  task_id: z.string().min(1).max(100).optional().describe('The task that it is about, if there is one.'),
}

const momentOf = ({ time_zone, day, time }: { time_zone: string; day: string; time: string }) =>
  instantIn(time_zone, day, time)

/** Lets the assistant propose to remind somebody. */
export const offerReminder = () =>
  offerAction({
    type: 'create_reminder',
    category: 'personal',
    description: 'Reminds the person of something at a time of their choice.',
    payload,
    describe({ title, ...at }, _, language) {
      const moment = momentOf(at)
      if (moment.getTime() < Date.now()) throw wrongInput('Choose a future time.')
      const when = { dateStyle: 'full', timeStyle: 'short', timeZone: at.time_zone } as const
      return textIn(language)('Remind you of “{0}”: {1}', title, formatDate(moment, language, when))
    },
    async run({ title, task_id, ...at }, c) {
      const about = task_id ? ({ source_type: 'task', source_id: task_id, task_id } as const) : undefined
      if (task_id) await c.check('Task', task_id, 'VIEW')
      const { id } = await createReminder(
        {
          ...(about ?? { source_type: 'own', source_id: `reminder-${crypto.randomUUID()}` }),
          title,
          remind_at: momentOf(at).toISOString(),
        },
        c,
      )
      return { id }
    },
  })
