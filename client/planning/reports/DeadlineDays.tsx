import { useId } from 'react'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/planning/copy.ts'
import type { Day } from '#common/core/days.ts'
import { formatNumber } from '#common/core/text/numbers.ts'
import type { WorkReport } from '#common/planning/workReport.ts'

interface DeadlineDaysProps {
  days: WorkReport['deadlines']
  /** The day whose tasks are listed. */
  chosen: Day
  onChoose: (day: Day) => void
}

/** How much is due on each of the next days. Whoever chooses one sees its tasks. */
export function DeadlineDays({ days, chosen, onChoose }: DeadlineDaysProps) {
  const t = useText()
  const id = useId()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const most = Math.max(1, ...days.map(({ count }) => count))
  return (
    <section aria-labelledby={id}>
      <h2 id={id} className="report-heading">
        {t('Deadlines in the next seven days')}
      </h2>
      <div className="report-deadlines">
        {days.map(({ date, count }) => {
          return (
            <button
              key={date}
              type="button"
              aria-pressed={date === chosen}
              onClick={() => onChoose(date === chosen ? '' : date)}
            >
              <small>{formatDate(date, { day: 'numeric', month: 'short' })}</small>
              <span className="sr-only"> · </span>
              <b>{formatNumber(count, language)}</b>
              <span className="report-deadline-bar">
                <i style={{ height: `${(count / most) * 100}%` }} />
              </span>
              <span aria-hidden>{formatDate(date, { weekday: 'short' })}</span>
            </button>
          )
        })}
      </div>
    </section>
  )
}
