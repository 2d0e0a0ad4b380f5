import { addDays, toDayKey } from '#common/core/days.ts'
import { type DateValue, formatDate } from '#common/core/text/dates.ts'
import type { Language } from '#common/core/text/language.ts'

const time = { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' } as const
const whole = { year: 'numeric', month: '2-digit', day: '2-digit', ...time } as const

type Format = (value: DateValue, options: Intl.DateTimeFormatOptions) => string

/** "Today 06:12", "Yesterday 23:50", or the whole date. What is no time shows as it was stored. */
export function formatLastSeen(
  value: string | null | undefined,
  language: Language,
  { today = 'Today', yesterday = 'Yesterday' } = {},
  format: Format = (moment, options) => formatDate(moment, language, options),
  dayOf = (moment: DateValue) => toDayKey(new Date(moment)),
) {
  if (!value) return '-'
  const date = new Date(value)
  if (Number.isNaN(date.getTime())) return value
  const [day, now] = [dayOf(date), dayOf(Date.now())]
  const name = day === now ? today : day === addDays(now, -1) ? yesterday : ''
  return name ? `${name} ${format(date, time)}` : format(date, whole)
}
