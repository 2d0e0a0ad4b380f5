/*
 * Shows four counts of tasks and the number of coming meetings, each leading to what it counts.
 * Task counts lead to reports by address, while meetings open over the page through a function.
 */
import { useText } from '#client/dashboards/work/copy.ts'
import { useFigures } from '#client/dashboards/work/FiguresContext.ts'
import { FigureLink } from '#client/dashboards/work/widgets/FigureLink.tsx'
import { WaitingWidget } from '#client/dashboards/work/widgets/WaitingWidget.tsx'

/** How much there is of what people ask for first. */
export function Glance() {
  const t = useText()
  const { rows, reportOnSignal, openMeetings, meetings } = useFigures()
  // Waits for the meetings so that all five numbers appear together. After an error it goes on,
  // and the meetings show a dash.
  if (!meetings.isCounted && !meetings.error) return <WaitingWidget />
  // Adds up the days: 2, 0 and 3 meetings give 5. Used only once the meetings are counted.
  const coming = rows.calendarDays.reduce((sum, day) => sum + day.meetings, 0)
  const { open, overdue, dueToday, completed } = rows.signalCounts
  return (
    <div className="dash-figures">
      <FigureLink to={reportOnSignal('open')} label={t('Open')} value={open} />
      <FigureLink to={reportOnSignal('overdue')} label={t('Overdue')} value={overdue} isLate />
      <FigureLink to={reportOnSignal('dueToday')} label={t('Due today')} value={dueToday} />
      <FigureLink
        to={() => openMeetings(t('Upcoming meetings'), {})}
        label={t('Meetings')}
        value={meetings.isCounted ? coming : undefined}
      />
      <FigureLink to={reportOnSignal('completed')} label={t('Completed')} value={completed} />
    </div>
  )
}
