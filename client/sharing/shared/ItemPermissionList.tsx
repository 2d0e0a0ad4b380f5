import { useRecords } from '#client/core/data/useRecords.ts'
import { useText } from '#client/sharing/copy.ts'
import { RequestRow } from '#client/sharing/RequestRow.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { SectionHeader } from '#client/ui/kit/SectionHeader.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import type { ItemAccessStatus } from '#common/sharing/records.ts'

const active: ItemAccessStatus[] = ['ONCE', 'ALWAYS', 'SESSION']

/** What people were given because they asked for it, as far as the person decides about it. */
export function ItemPermissionList() {
  const t = useText()
  const { members } = useMemberDirectory()
  const { records, isLoading, error, reload, hasMore, loadMore } = useRecords('ItemAccessRequest', {
    query: { status: active },
    sort: '-updated_date',
    limit: 100,
  })
  return (
    <section>
      <SectionHeader title={t('Individual item permissions')} />
      <ul>
        {records.map(request => (
          <RequestRow
            key={request.id}
            request={request}
            person={members.find(({ email }) => email === request.requester_email)}
          />
        ))}
      </ul>
      {hasMore && (
        <Button variant="ghost" onClick={loadMore}>
          {t('Show more')}
        </Button>
      )}
      {!records.length &&
        (isLoading || error ? (
          <UnreadRecords error={error} reload={reload} />
        ) : (
          <p className="text-muted">{t('No active item permissions.')}</p>
        ))}
    </section>
  )
}
