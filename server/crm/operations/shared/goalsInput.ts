import { z } from 'zod'
import { mostHolidays } from '#common/calendar/workSchedule.ts'
import {
  hasHours,
  MOST_ESCALATION_MINUTES,
  MOST_ESCALATION_PEOPLE,
  MOST_ESCALATION_STEPS,
  MOST_GOAL_MINUTES,
  MOST_REPLY_MINUTES,
  SERVICE_METRICS,
} from '#common/crm/operations/serviceGoals.ts'
import { day, dayTime, email, timeZone } from '#server/core/inputs.ts'

/** Each is there once. */
const isUnique = (values: readonly unknown[]) => new Set(values).size === values.length

const hours = { start: dayTime, end: z.union([dayTime, z.literal('24:00')]) }
const differ = ({ start, end }: { start: string; end: string }) => start !== end
const sameTimes = 'Opening and closing times must differ; use 00:00–24:00 for a full day'

/** The hours by which service time is counted. */
export const workCalendar = z.discriminatedUnion('mode', [
  z.object({ mode: z.literal('ALWAYS'), timezone: timeZone }),
  z.object({
    mode: z.literal('WEEKLY'),
    version: z.literal(1),
    timezone: timeZone,
    weekly: z
      .array(z.object({ day: z.int().min(1).max(7), ...hours }).refine(differ, sameTimes))
      .refine(rows => isUnique(rows.map(({ day }) => day)), 'Each day of the week may appear only once.'),
    exceptions: z
      .array(z.object({ date: day, hours: z.object(hours).refine(differ, sameTimes).nullable() }))
      .max(mostHolidays)
      .refine(rows => isUnique(rows.map(({ date }) => date)), 'Each date may appear only once.'),
  }),
])

const goal = z.int().min(1).max(MOST_GOAL_MINUTES).nullable()
const replyGoal = z.int().min(1).max(MOST_REPLY_MINUTES).nullish()
const step = z
  .object({
    id: z.string().min(1).max(50),
    metric: z.enum(SERVICE_METRICS),
    delayMinutes: z.int().min(0).max(MOST_ESCALATION_MINUTES),
    recipient: z.enum(['OWNER', 'EXPLICIT_USERS']),
    userEmails: z.array(email).max(MOST_ESCALATION_PEOPLE),
  })
  .refine(
    ({ recipient, userEmails }) => (recipient === 'OWNER') === !userEmails.length,
    'Select at least one colleague.',
  )

/** What is promised, without the hours in which it counts. */
export const goalsWithoutHours = {
  responseGoalMinutes: goal,
  resolutionGoalMinutes: goal,
  nextReplyMinutes: replyGoal,
  handoffMinutes: replyGoal,
  escalationSteps: z
    .array(step)
    .max(MOST_ESCALATION_STEPS)
    .refine(steps => isUnique(steps.map(({ id }) => id)), 'Each step needs an id of its own.'),
}

/** `ServiceGoals`, as a queue has them. */
export const serviceGoals = z.object({
  ...goalsWithoutHours,
  serviceCalendar: z
    .union([z.object({ mode: z.literal('WORKSPACE') }), workCalendar])
    .refine(hasHours, 'Without any hours nothing would ever be due.'),
})
