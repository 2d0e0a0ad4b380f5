/*
 * Shows the field visits that have become tasks and, below them, the journal of noted visits, from
 * which a dialog makes further tasks. Visit records are read first, and their task ids drive a
 * second read. A row needs both halves: title and status come from the task, the map link from the
 * visit.
 */
import '#client/crm/market/market.css'
import { Link } from 'react-router'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useTaskBackground } from '#client/core/tasks/useTaskBackground.ts'
import { useTasksById } from '#client/core/tasks/useTasksById.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/market/copy.ts'
import { openVisitReview } from '#client/crm/market/visits/openVisitReview.ts'
import VisitJournal from '#client/crm/visits/shared/VisitJournal.tsx'
import { taskAddress } from '#client/tasks/shared/openTask.ts'
import { useFoundStatus } from '#client/tasks/shared/useFoundStatus.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { mapAppLinks } from '#common/maps/mapLocation.ts'
import { localizedStatusLabel } from '#common/tasks/statusLabels.ts'

/** What colleagues have noted on the way: in their own journal first, and then as tasks. */
export function FieldVisitsTab() {
  const t = useText()
  // Paging counts visit records, not rows. If 3 of 20 visits have a task the reader may not see,
  // 17 rows appear, and 'Show more' still goes by the records.
  const { records, isLoading, error, hasMore, loadMore, reload } = useRecords('CrmFieldVisit', {
    sort: '-created_date',
    limit: 20,
  })
  const tasks = useTasksById(records.map(({ task_id }) => task_id))
  // Whoever reads the record may still not see the task.
  const visits = records.flatMap(visit => {
    const task = tasks.records.find(({ id }) => id === visit.task_id)
    return task ? { visit, task } : []
  })
  // Both reads count. With 20 visits read and their tasks still on the way, `visits` is empty, and
  // the list would claim that no visits are tasks yet.
  const isWaiting = isLoading || tasks.isLoading
  // Only an empty list gives way to `UnreadRecords`. Rows that are already there stay through a
  // later load or error, and the error is told above them.
  return (
    <div className="grid gap-2xl">
      <section aria-label={t('Native field work')} className="grid gap-sm">
        <h2 className="type-h3">{t('Native field work')}</h2>
        <p className="text-muted">
          {t('Complete or reschedule in Tasks and Calendar. Source permissions remain native.')}
        </p>
        {!visits.length && (isWaiting || error) ? (
          <UnreadRecords error={error} reload={reload} />
        ) : (
          <>
            <ErrorNotice error={error ?? tasks.error} onRetry={reload} />
            {!visits.length && <p className="text-muted">{t('No visits are tasks yet.')}</p>}
            <ul>
              {visits.map(each => (
                <VisitRow key={each.visit.id} {...each} />
              ))}
            </ul>
          </>
        )}
        {hasMore && (
          <Button variant="ghost" className="justify-self-start" busy={isLoading} onClick={loadMore}>
            {t('Show more')}
          </Button>
        )}
      </section>
      <VisitJournal onReview={entry => openVisitReview({ entry })} />
    </div>
  )
}

interface VisitRowProps {
  visit: RecordOf<'CrmFieldVisit'>
  task: RecordOf<'Task'>
}

function VisitRow({ visit: { location }, task }: VisitRowProps) {
  const t = useText()
  const { language } = useLanguage()
  const statusOf = useFoundStatus()
  const taskModalBackground = useTaskBackground()
  // The location is optional, and without one `map` is falsy and no link is drawn. Latitude 35.7
  // and longitude 51.4 are handed over as '35.7, 51.4'. Of the links that come back only the one
  // with the id 'osm' is used, and if there is none the row does without.
  const map = location && mapAppLinks(`${location.latitude}, ${location.longitude}`).find(({ id }) => id === 'osm')
  return (
    <li className="market-row market-row--visit">
      <Link to={taskAddress(task.id)} state={{ taskModalBackground }} className="truncate font-medium">
        <bdi className="block truncate">{task.title}</bdi>
      </Link>
      <span className="text-muted">{localizedStatusLabel(statusOf(task), language)}</span>
      {map && (
        <a href={map.href} target="_blank" rel="noreferrer" className="text-primary underline">
          {t('View reviewed location')}
        </a>
      )}
    </li>
  )
}
