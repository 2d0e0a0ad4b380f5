import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/tasks/reminders/copy.ts'
import type { RecordOf } from '#common/core/records.ts'
import { formatNumber } from '#common/core/text/numbers.ts'
import type { ReminderAnchor } from '#common/reminders/reminderTimes.ts'

const units = [
  [7 * 24, 'week'],
  [24, 'day'],
  [1, 'hour'],
] as const

/** How reminders and their times are written. */
export function useReminderTexts() {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const moment = (instant: Date | string) => formatDate(instant, { dateStyle: 'medium', timeStyle: 'short' })
  const anchorLabel = (anchor: ReminderAnchor) =>
    ({ due: t('Due date'), start: t('Start date'), end: t('End date') })[anchor]

  /** "1 day before due date" */
  function tieLabel(anchor: ReminderAnchor, offsetHours: number) {
    if (!offsetHours) return anchorLabel(anchor)
    const [hours, unit] = units.find(([hours]) => offsetHours % hours === 0) ?? units[2]
    const distance = formatNumber(Math.abs(offsetHours) / hours, language, { style: 'unit', unit, unitDisplay: 'long' })
    const day = { due: t('due date'), start: t('start date'), end: t('end date') }[anchor]
    return offsetHours < 0 ? t('{0} before {1}', distance, day) : t('{0} after {1}', distance, day)
  }

  return {
    moment,
    anchorLabel,
    tieLabel,
    label: ({ anchor, offset_hours, remind_at }: RecordOf<'Reminder'>) =>
      anchor ? tieLabel(anchor, offset_hours ?? 0) : moment(remind_at ?? ''),
  }
}
