import '#client/ui/kit/Menu.css'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useText } from '#client/focus/copy.ts'
import { reasonNames } from '#client/focus/kindNames.ts'
import { InboxSubjectsOfAll } from '#client/inbox/shared/InboxSubjects.tsx'
import { useInboxWords } from '#client/inbox/shared/useInboxWords.ts'
import { useOpenPlace } from '#client/ui/frame/useOpenPlace.ts'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { groupBy } from '#common/core/groupBy.ts'
import type { RecordOf } from '#common/core/records.ts'

type News = RecordOf<'FocusNews'>

const MOST_NEWS = 500

/** What is about the same conversation, or stands in the inbox as one, is one row. The newest of it comes first. */
const groupNews = (news: readonly News[]) => [
  ...groupBy(news, each => each.channel_id ?? each.item_id ?? each.id).values(),
]

interface FocusSessionReviewProps {
  sessionId: string
  onClose: () => void
}

/** What came while somebody focused: what has waited, and what has reached them all the same. */
export function FocusSessionReview({ sessionId, onClose }: FocusSessionReviewProps) {
  const t = useText()
  const search = { query: { session_id: sessionId }, sort: '-created_date' as const, limit: MOST_NEWS }
  const { records, isLoading, error, reload } = useRecords('FocusNews', search, { workspaceId: '' })
  if (!records.length && (isLoading || error)) return <UnreadRecords error={error} reload={reload} />
  const of = (outcome: News['outcome']) => records.filter(each => each.outcome === outcome)
  const [held, allowed, urgent] = [of('held'), of('allowed'), of('urgent')]
  const counts = Object.entries(reasonNames).flatMap(([reason, name]) => {
    const count = allowed.filter(each => each.reason === reason).length
    return count ? `${t(name)} · ${count}` : []
  })
  return (
    <InboxSubjectsOfAll items={records}>
      <div className="flex flex-col gap-lg pt-md">
        {held.length ? (
          <Part title={t('What has waited for you')} news={held} onClose={onClose} />
        ) : (
          <p className="text-muted">{t('Nothing was held back.')}</p>
        )}
        {urgent.length > 0 && <Part title={t('What could not wait')} news={urgent} onClose={onClose} />}
        {counts.length > 0 && (
          <section>
            <h3 className="type-h3">{t('What has reached you')}</h3>
            <ul className="text-muted">
              {counts.map(line => (
                <li key={line}>{line}</li>
              ))}
            </ul>
          </section>
        )}
      </div>
    </InboxSubjectsOfAll>
  )
}

function Part({ title, news, onClose }: { title: string; news: News[]; onClose: () => void }) {
  return (
    <section>
      <h3 className="type-h3">{title}</h3>
      <ul>
        {groupNews(news).map(group => (
          <Group key={group[0]!.id} group={group} onClose={onClose} />
        ))}
      </ul>
    </section>
  )
}

function Group({ group, onClose }: { group: News[]; onClose: () => void }) {
  const { formatDate } = useDates()
  const openPlace = useOpenPlace()
  const [newest] = group as [News]
  const { reason, outcome, url, created_date, item_id, source_workspace_id: workspace } = newest
  const { title, preview } = useInboxWords(newest)
  return (
    <li>
      <button
        type="button"
        className="rd-menu-item h-auto w-full py-xs"
        onClick={() => {
          onClose()
          // What stands in the inbox is read by that.
          if (item_id) void openPlace(createPageUrl('InboxItem', { item_id }))
          else void openPlace(group.at(-1)!.url || url, { workspace }) // people read on from the first
        }}
      >
        <span className="flex min-w-0 flex-1 flex-col text-start">
          <span className="truncate">
            <bdi>{title}</bdi>
            {group.length > 1 && ` · ${group.length}`}
          </span>
          <small className="truncate text-muted">
            <bdi className="block truncate">{(outcome === 'urgent' && reason) || preview}</bdi>
          </small>
        </span>
        <time dateTime={created_date} className="flex-none text-muted">
          {formatDate(created_date, { hour: 'numeric', minute: '2-digit' })}
        </time>
      </button>
    </li>
  )
}
