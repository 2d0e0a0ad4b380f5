import { useState } from 'react'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/email/actions/copy.ts'
import { checkRemoteOperation } from '#client/email/actions/data.ts'
import { useOperationText } from '#client/email/actions/useOperationText.ts'
import { openPathReview } from '#client/email/copies/openCopies.ts'
import { openFolderInventory } from '#client/email/mailbox/openFolderInventory.ts'
import { describeEmailError } from '#client/email/shared/describeEmailError.ts'
import { useEmailPage } from '#client/email/shared/emailPage.tsx'
import { summarizeOriginalMessage, summarizeOutgoingMessage } from '#client/email/shared/list/messageSummary.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaRoute } from '#client/ui/icons/RiridaRoute.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { usePersonOf } from '#client/ui/people/usePersonOf.ts'
import { LongList } from '#client/ui/table/LongList.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { formatNumber } from '#common/core/text/numbers.ts'

type Operation = RecordOf<'MailboxOperation'>
const MOST_NAMED = 500

/** What people have changed on the mail server of a mailbox, the latest first. */
export default function NativeEmailRemoteHistory() {
  const t = useText()
  const { mailboxId } = useEmailPage()
  const { records, isLoading, error, reload, hasMore, loadMore } = useRecords('MailboxOperation', {
    query: { connectionId: mailboxId },
    sort: '-created_date',
    limit: 50,
  })
  // Each names the first of its mails.
  const firstIds = [...new Set(records.flatMap(({ copies = [] }) => copies[0]?.sourceId ?? []))].slice(0, MOST_NAMED)
  const { records: mails } = useRecords(
    'RetrievedMessage',
    firstIds.length ? { query: { connectionId: mailboxId, id: firstIds }, projection: 'row', limit: MOST_NAMED } : null,
  )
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
    <section aria-label={t('Server actions')} className="min-h-0 grow overflow-auto px-lg py-sm md:ps-xl">
      <Button variant="outline" size="sm" onClick={() => openFolderInventory({ connectionId: mailboxId })}>
        {t('Manage observed server folders')}
      </Button>
      <LongList rows={records} rowHeight="80px" onNearEnd={hasMore ? loadMore : undefined}>
        {operation => (
          <OperationRow
            key={operation.id}
            operation={operation}
            mail={mails.find(({ id }) => id === operation.copies?.[0]?.sourceId)}
          />
        )}
      </LongList>
    </section>
  )
}

interface OperationRowProps {
  operation: Operation
  /** The first one that it is about. */
  mail?: RecordOf<'RetrievedMessage'>
}

function OperationRow({ operation, mail }: OperationRowProps) {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const personOf = usePersonOf()
  const { open } = useEmailPage()
  const [isChecking, setIsChecking] = useState(false)
  const describe = useOperationText()
  const { subject } = mail ? summarizeOriginalMessage(mail, language) : { subject: '' }
  const { outcome, copies = [], outgoingId, code, created_by, created_date } = operation
  const { record: sent } = useRecord('OutgoingEmail', outgoingId, { projection: 'row' })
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
    <article className="flex items-center gap-sm py-sm">
      <div className="min-w-0 grow">
        <p className="truncate font-medium">{describe(operation)}</p>
        {sent && <bdi className="block truncate">{summarizeOutgoingMessage(sent, language).subject}</bdi>}
        {mail && (
          <button
            type="button"
            className="block max-w-full truncate"
            onClick={() => open({ mailboxId: mail.connectionId, messageId: mail.id })}
          >
            <bdi className="block truncate">
              {copies.length > 1 ? t('{0} and {1} more', subject, formatNumber(copies.length - 1, language)) : subject}
            </bdi>
          </button>
        )}
        <small className="block truncate text-muted">
          <bdi>{personOf(created_by).name}</bdi> ·{' '}
          {formatDate(created_date, { dateStyle: 'medium', timeStyle: 'short' })}
          {code && ` · ${describeEmailError(code, language)}`}
        </small>
      </div>
      {outcome === 'ACKNOWLEDGED' ? (
        <small className="text-muted">{outcomes[outcome]}</small>
      ) : (
        <Badge>{outcomes[outcome]}</Badge>
      )}
      <RiridaIconButton
        label={t('Read original action and review paths')}
        onClick={() => openPathReview({ operation })}
      >
        <RiridaRoute size={16} />
      </RiridaIconButton>
      {(outcome === 'UNKNOWN' || outcome === 'PENDING') && (
        <Button variant="outline" size="sm" busy={isChecking} onClick={() => void check()}>
          {t('Check current result without repeating')}
        </Button>
      )}
    </article>
  )
}
