import { addDays } from '#common/core/days.ts'
import type { RecordOf } from '#common/core/records.ts'
import { instantIn } from '#common/core/text/timeZones.ts'
import { isTaskComplete } from '#common/tasks/taskStatusState.ts'
import { DATE_EVENTS } from '#server/automations/runner/hearDates.ts'
import { offerWebhook } from '#server/automations/runner/offerWebhook.ts'
import { taskDone } from '#server/automations/runner/wakeForTasks.ts'
import { offerHeardEvents } from '#server/automations/shared/events.ts'
import { type Around, offerStep } from '#server/automations/shared/steps.ts'
import { wrongInput } from '#server/core/errors.ts'

offerHeardEvents(...DATE_EVENTS, 'manual.requested', 'schedule.due', 'webhook.received')

const minuteMs = 60_000
const MOST_MINUTES = 366 * 24 * 60

function after(minutes: number, { time }: Around) {
  if (!(minutes >= 0 && minutes <= MOST_MINUTES)) throw wrongInput('Nothing waits that long.')
  return { until: new Date(time.getTime() + minutes * minuteMs) }
}

offerStep({
  type: 'wait_minutes',
  isOnlyWay: true,
  run: async ({ minutes }, around) => after(Number(minutes ?? 1), around),
})
offerStep({
  type: 'wait_hours',
  isOnlyWay: true,
  run: async ({ hours }, around) => after(Number(hours ?? 1) * 60, around),
})
offerStep({
  type: 'wait_until_tomorrow_8',
  isOnlyWay: true,
  run: async (_, { now }) => ({ until: instantIn(now.timezone, addDays(now.day, 1), '08:00') }),
})
offerStep({
  type: 'wait_until_date',
  isOnlyWay: true,
  async run({ date = '' }, { now }) {
    if (!/^\d{4}-\d\d-\d\d$/.test(date)) throw wrongInput('Choose a valid calendar date.')
    return { until: instantIn(now.timezone, date, '08:00') }
  },
})

offerStep({ type: 'end_path', isOnlyWay: true, run: async () => ({ isOver: true }) })

const unitMinutes = { MINUTES: 1, HOURS: 60, DAYS: 24 * 60 }
/** Somebody may have brought it to its end before the rule came to look. */
const wayOf = (task: RecordOf<'Task'> | undefined) =>
  task && isTaskComplete(task)
    ? ({ way: 'then', message: 'The task was done in time.' } as const)
    : ({ way: 'otherwise', message: 'The task was not done in time.' } as const)
offerStep({
  type: 'wait_for_task',
  isOnlyWay: true,
  mustSucceed: true,
  async run({ time = 60, unit = 'MINUTES' }, around) {
    const { task } = around
    if (isTaskComplete(task!)) return wayOf(task)
    const minutes = Number(time) * (unitMinutes[unit as 'DAYS'] ?? 1)
    return { ...after(minutes, around), awaits: taskDone(task!.id) }
  },
  resume: (_, { task }) => wayOf(task),
})

offerWebhook()
