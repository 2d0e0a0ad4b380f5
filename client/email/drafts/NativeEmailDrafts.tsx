import { useCallback, useState } from 'react'
import { textIn, useText } from '#client/email/drafts/copy.ts'
import { DraftDeletionReview } from '#client/email/drafts/DraftDeletionReview.tsx'
import { useDrafts } from '#client/email/drafts/useDrafts.ts'
import { useEmailPage } from '#client/email/shared/emailPage.tsx'
import type { MessageSummary } from '#client/email/shared/list/messageSummary.ts'
import { MessageTable } from '#client/email/shared/list/MessageTable.tsx'
import { openCompose, useComposing } from '#client/email/shared/openCompose.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import type { RecordOf } from '#common/core/records.ts'
import type { Language } from '#common/core/text/language.ts'

type Draft = RecordOf<'EmailDraft'>

function summarizeDraft({ recipients, subject, snippet, updated_date }: Draft, language?: Language): MessageSummary {
  const t = textIn(language)
  return {
    name: recipients.map(({ name, address }) => name || address).join(', ') || t('No recipients yet'),
    address: recipients[0]?.address ?? '',
    subject: subject.trim() || t('No subject'),
    snippet,
    date: updated_date,
    dateKind: 'CREATED',
    read: null,
    attachments: 0,
    needsReview: false,
  }
}
const open = ({ id }: Draft) => openCompose({ draftId: id })

/** What the person has begun to write in this mailbox. Others of the mailbox do not see it. */
export default function NativeEmailDrafts() {
  const t = useText()
  const { mailboxId } = useEmailPage()
  const { records, isLoading, error, reload, hasMore, loadMore } = useDrafts(mailboxId)
  const composing = useComposing()
  const [deleted, setDeleted] = useState<Draft>()
  const renderActions = useCallback(
    (draft: Draft) => (
      <RiridaIconButton label={t('Review deletion')} onClick={() => setDeleted(draft)}>
        <RiridaTrash size={16} />
      </RiridaIconButton>
    ),
    [t],
  )
  return (
    <>
      <MessageTable
        messages={records}
        scope={mailboxId}
        currentId={composing?.asked.draftId}
        summarize={summarizeDraft}
        onOpen={open}
        renderActions={renderActions}
        onNearEnd={hasMore ? loadMore : undefined}
        filters={<small>{t('Only your drafts are shown. Server Drafts folders are separate.')}</small>}
      >
        {isLoading || error ? (
          <UnreadRecords error={error} reload={reload} rowClassName="h-[52px]" />
        ) : (
          <AppEmptyState
            title={t('No saved drafts')}
            description={t('What you write is kept here until you send it.')}
          />
        )}
      </MessageTable>
      {deleted && <DraftDeletionReview draft={deleted} onClose={() => setDeleted(undefined)} />}
    </>
  )
}
