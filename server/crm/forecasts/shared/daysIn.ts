import '#server/crm/forecasts/copy.ts'
import { z } from 'zod'
import { addDays, type Day } from '#common/core/days.ts'
import { instantIn } from '#common/core/text/timeZones.ts'
import { refusal } from '#server/core/errors.ts'

export const daysReversed = refusal(400, 'CRM_DAYS_REVERSED', 'The last day comes before the first one.')

/** The instants between which these days lie in a time zone. The last one is that after them. */
export const boundsOf = (timezone: string, from?: Day | null, until?: Day | null) =>
  [
    from ? instantIn(timezone, from, '00:00').toISOString() : '',
    until ? instantIn(timezone, addDays(until, 1), '00:00').toISOString() : '~',
  ] as const

/** A day of a plan. Long ago, clocks differed by seconds, and nobody plans for centuries. */
export const plannedDay = z.iso
  .date()
  .refine(day => day >= '1980-01-01' && day < '2200-01-01', 'This day is too far away.')
  .meta({ examples: ['2026-01-01'] })
