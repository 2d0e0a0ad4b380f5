import type { CSSProperties } from 'react'
import { useDates } from '#client/core/text/useDates.ts'
import { useText } from '#client/dashboards/work/copy.ts'
import { useFigures } from '#client/dashboards/work/FiguresContext.ts'
import { Agenda } from '#client/dashboards/work/widgets/Agenda.tsx'
import { Door } from '#client/dashboards/work/widgets/Door.tsx'
import { UnreadWidget } from '#client/dashboards/work/widgets/UnreadWidget.tsx'
import { ChartSeriesKey } from '#client/ui/charts/ChartSeriesKey.tsx'
import { BadgeNumber } from '#client/ui/kit/Badge.tsx'

/** How much each of the next days holds, and what comes next. */
export function WeekAhead({ isTall }: { isTall: boolean }) {
  const t = useText()
  const { formatDate } = useDates()
  const { rows, reportOn, openMeetings, meetings } = useFigures()
  if (!meetings.isCounted) return <UnreadWidget {...meetings} />
  const days = rows.calendarDays
  const largest = Math.max(1, ...days.map(({ tasks, meetings }) => tasks + meetings))
  const look = (count: number, color: string) =>
    ({ '--share': `${(count / largest) * 100}%`, '--bar': color }) as CSSProperties
  return (
    <>
      <ol className="dash-days dash-days--counted">
        {days.map((day, at) => {
          const name = formatDate(day.key, { weekday: 'long', day: 'numeric', month: 'long' })
          return (
            <li key={day.key} data-today={!at}>
              <span>
                <b>
                  <BadgeNumber>{day.tasks + day.meetings}</BadgeNumber>
                </b>
                {day.meetings > 0 && (
                  <Door
                    to={() => openMeetings(name, { day: day.key })}
                    aria-label={
                      day.meetings === 1 ? t('{0}: 1 meeting', name) : t('{0}: {1} meetings', name, day.meetings)
                    }
                    data-tooltip={day.meetings === 1 ? t('1 meeting') : t('{0} meetings', day.meetings)}
                    style={look(day.meetings, 'var(--chart-second)')}
                  />
                )}
                {day.tasks > 0 && (
                  <Door
                    to={reportOn('calendarDays', day, 'tasks')}
                    aria-label={day.tasks === 1 ? t('{0}: 1 task', name) : t('{0}: {1} tasks', name, day.tasks)}
                    data-tooltip={day.tasks === 1 ? t('1 task') : t('{0} tasks', day.tasks)}
                    style={look(day.tasks, 'var(--chart-plain)')}
                  />
                )}
              </span>
              <small>{at ? day.day : t('Today')}</small>
            </li>
          )
        })}
      </ol>
      {isTall && (
        <>
          <ChartSeriesKey
            series={[
              { key: 'tasks', name: t('Tasks'), color: 'var(--chart-plain)' },
              { key: 'meetings', name: t('Meetings'), color: 'var(--chart-second)' },
            ]}
          />
          <Agenda limit={4} />
        </>
      )}
    </>
  )
}
