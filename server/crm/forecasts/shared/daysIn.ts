import '#server/crm/forecasts/copy.ts'
import { addDays, type Day } from '#common/core/days.ts'
import { instantIn } from '#common/core/text/timeZones.ts'
import { refusal } from '#server/core/errors.ts'
import { day } from '#server/core/inputs.ts'

export const daysReversed = refusal(400, 'CRM_DAYS_REVERSED', 'The last day comes before the first one.')

/** The instants between which these days lie in a time zone. The last one is that after them. */
export const boundsOf = (timezone: string, from?: Day | null, until?: Day | null) =>
  [
    from ? instantIn(timezone, from, '00:00').toISOString() : '',
    until ? instantIn(timezone, addDays(until, 1), '00:00').toISOString() : '~',
  ] as const

/** A day of a plan. Long ago, clocks differed by seconds. */
export const plannedDay = day.refine(day => day >= '1980', 'This day is too far away.')
