import type { CSSProperties } from 'react'
import { Link } from 'react-router'
import { useDates } from '#client/core/text/useDates.ts'
import { useText } from '#client/dashboards/work/copy.ts'
import { useFigures } from '#client/dashboards/work/FiguresContext.ts'
import { Agenda } from '#client/dashboards/work/widgets/Agenda.tsx'
import { BadgeNumber } from '#client/ui/kit/Badge.tsx'

/** How much each of the next days holds, and what comes next. */
export function WeekAhead({ isTall }: { isTall: boolean }) {
  const t = useText()
  const { formatDate } = useDates()
  const { rows, reportOn } = useFigures()
  const days = rows.calendarDays
  const largest = Math.max(1, ...days.map(({ tasks }) => tasks))
  return (
    <>
      <ol className="dash-days dash-days--counted">
        {days.map((day, at) => (
          <li key={day.key} data-today={!at}>
            <span>
              <b>
                <BadgeNumber>{day.tasks}</BadgeNumber>
              </b>
              {day.tasks > 0 && (
                <Link
                  to={reportOn('calendarDays', day, 'tasks')}
                  aria-label={t('{0}: {1} tasks', formatDate(day.key, { weekday: 'long' }), day.tasks)}
                  style={{ '--share': `${(day.tasks / largest) * 100}%` } as CSSProperties}
                />
              )}
            </span>
            <small>{at ? day.day : t('Today')}</small>
          </li>
        ))}
      </ol>
      {isTall && <Agenda limit={4} />}
    </>
  )
}
