/*
 * Lists the service events of one ticket, 20 at a time, and turns each into a short account of
 * what happened, when, by whom and why. The records come from useRecords for the given ticket id,
 * the words for kinds and metrics from useServiceWords, and people's names from useRecordWords.
 * Waiting rows, the sentence for an empty history and the events exclude one another. The button
 * for older events stays below as long as more can be loaded.
 */
import { useRecords } from '#client/core/data/useRecords.ts'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useText } from '#client/crm/operations/copy.ts'
import { useServiceWords } from '#client/crm/operations/useServiceWords.ts'
import { useRecordWords } from '#client/crm/records/shared/useRecordWords.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import { joinFacts } from '#common/core/text/joinFacts.ts'

/** What has become of the service time of a ticket, who has decided it and why. The newest stands first. */
export function ServiceHistoryList({ record_id }: { record_id: string }) {
  const t = useText()
  // An event's `kind` and `metric` are keys into these two tables. The kind gives way to 'Nobody
  // notified' only where `is_told` is exactly false, so an event without that field still shows
  // its kind.
  const { events, metrics } = useServiceWords()
  const { person } = useRecordWords()
  // No sort is asked for here, so the order on screen is the one in which useRecords returns the
  // events.
  const { records, isLoading, error, hasMore, loadMore, reload } = useRecords('CrmServiceEvent', {
    query: { record_id },
    limit: 20,
  })
  // An error takes the place of the whole list, including events that were already loaded. The
  // return stands below all hooks, because React needs the same hooks to run on each render.
  if (error) return <ErrorNotice error={error} onRetry={reload} />
  return (
    <ul className="grid gap-md pt-sm">
      {!records.length && isLoading && <WaitingRows className="h-row" />}
      {!records.length && !isLoading && <li className="text-muted">{t('Nothing has happened yet.')}</li>}
      {records.map(
        ({ id, kind, metric, created_date, created_by, evidence, is_suppressed, is_told, received_at, asks_reply }) => (
          <li key={id}>
            {joinFacts([is_told === false ? t('Nobody notified') : events[kind], metric && metrics[metric]])}
            <p className="type-caption text-muted">
              <CrmTime value={created_date} />
              {created_by && (
                <>
                  {' · '}
                  <bdi>{person(created_by).name}</bdi>
                </>
              )}
            </p>
            {evidence && (
              <p className="whitespace-pre-wrap" dir="auto">
                {evidence}
              </p>
            )}
            {asks_reply && <p className="type-caption text-muted">{t('It asks the customer for something.')}</p>}
            {received_at && (
              <p className="type-caption text-muted">
                {t('Received in Ririda')}: <CrmTime value={received_at} />
              </p>
            )}
            {is_suppressed && <p>{t('Somebody was not notified: they may not read this ticket.')}</p>}
          </li>
        ),
      )}
      {hasMore && (
        <li>
          <Button variant="ghost" size="sm" busy={isLoading} onClick={loadMore}>
            {t('Older service history')}
          </Button>
        </li>
      )}
    </ul>
  )
}
