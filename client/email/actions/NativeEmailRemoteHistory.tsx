import { useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/email/actions/copy.ts'
import { checkRemoteOperation } from '#client/email/actions/data.ts'
import { describeEmailError } from '#client/email/shared/describeEmailError.ts'
import { useEmailPage } from '#client/email/shared/emailPage.tsx'
import { UnreadRecords } from '#client/spaces/shared/UnreadRecords.tsx'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { LongList } from '#client/ui/table/LongList.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { formatNumber } from '#common/core/text/numbers.ts'

type Operation = RecordOf<'MailboxOperation'>

/** What people have changed on the mail server of a mailbox, the latest first. */
export default function NativeEmailRemoteHistory() {
  const t = useText()
  const { mailboxId } = useEmailPage()
  const { records, isLoading, error, reload, hasMore, loadMore } = useRecords('MailboxOperation', {
    query: { connectionId: mailboxId },
    sort: '-created_date',
    limit: 50,
  })
  if (!records.length)
    return isLoading || error ? (
      <UnreadRecords error={error} reload={reload} rowClassName="h-[52px] px-lg" />
    ) : (
      <AppEmptyState
        title={t('No server actions yet')}
        description={t('What people here change on the mail server stands here, with how it ended.')}
      />
    )
  return (
    <section aria-label={t('Server actions')} className="min-h-0 grow overflow-auto px-lg">
      <LongList rows={records} rowHeight="60px" onNearEnd={hasMore ? loadMore : undefined}>
        {drawOperation}
      </LongList>
    </section>
  )
}

const drawOperation = (operation: Operation) => <OperationRow key={operation.id} operation={operation} />

function OperationRow({ operation }: { operation: Operation }) {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const { members } = useMemberDirectory()
  const [isChecking, setIsChecking] = useState(false)
  const { kind, outcome, copies = [], path, formerPath, seen, code, created_by, created_date } = operation
  const name = (path ?? '').toUpperCase() === 'INBOX' ? t('Inbox') : (path ?? '')
  const what = {
    SET_SEEN: () => (seen ? t('Marked as read') : t('Marked as unread')),
    MOVE: () => t('Moved to {0}', name),
    COPY: () => t('Copied to {0}', name),
    CREATE_FOLDER: () => t('New folder {0}', name),
    RENAME_FOLDER: () => t('{0} renamed to {1}', formerPath ?? '', name),
  }[kind]()
  const outcomes = {
    PENDING: t('Under way'),
    ACKNOWLEDGED: t('Done'),
    REFUSED: t('Not done'),
    UNKNOWN: t('Nobody can tell yet'),
  }
  async function check() {
    setIsChecking(true)
    await attempt(() => checkRemoteOperation({ operation_id: operation.id }), {
      failed: t('The mail server did not change this'),
    })
    setIsChecking(false)
  }
  return (
    <article className="flex min-h-[60px] items-center gap-sm py-sm">
      <div className="min-w-0 grow">
        <p className="truncate font-medium">
          {what}
          {copies.length > 1 && ` · ${t('{0} messages', formatNumber(copies.length, language))}`}
        </p>
        <small className="block truncate text-muted">
          <bdi>{members.find(({ email }) => email === created_by)?.name ?? created_by}</bdi> ·{' '}
          {formatDate(created_date, { dateStyle: 'medium', timeStyle: 'short' })}
          {code && ` · ${describeEmailError(code, language)}`}
        </small>
      </div>
      {outcome === 'ACKNOWLEDGED' ? (
        <small className="text-muted">{outcomes[outcome]}</small>
      ) : (
        <Badge>{outcomes[outcome]}</Badge>
      )}
      {(outcome === 'UNKNOWN' || outcome === 'PENDING') && (
        <Button variant="outline" size="sm" busy={isChecking} onClick={() => void check()}>
          {t('Check current result without repeating')}
        </Button>
      )}
    </article>
  )
}
