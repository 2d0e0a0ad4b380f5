/*
 * Shows the outside part of a ticket: the accounts it is shared with, what was written, and a form
 * to answer. Shares are read first, and their ids drive the read of the messages. The customer's
 * portal accounts then tell which shares still reach somebody, and only those can be answered.
 * Answering and sharing need `canEdit`, whereas revoking goes by the reader's own level on the
 * record.
 */
import { useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useArchiveWords } from '#client/crm/customers/shared/useArchiveWords.ts'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useText } from '#client/crm/messaging/copy.ts'
import { answerPortalCase, revokePortalCase } from '#client/crm/messaging/data.ts'
import { Messages } from '#client/crm/messaging/Messages.tsx'
import { ShareCaseDialog } from '#client/crm/messaging/ShareCaseDialog.tsx'
import { usePortalAccounts } from '#client/crm/messaging/shared/usePortalAccounts.ts'
import { RevokeButton } from '#client/crm/portal/shared/RevokeButton.tsx'
import { RecordBlock } from '#client/crm/records/shared/RecordBlock.tsx'
import type { RecordSectionProps } from '#client/crm/records/shared/RecordSection.ts'
import { useNamedConversation } from '#client/crm/records/shared/useNamedConversation.ts'
import { useRecordLevel } from '#client/crm/records/shared/useRecordLevel.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { DraftFooter } from '#client/ui/requests/DraftFooter.tsx'
import { GovernanceStatus } from '#client/ui/requests/GovernanceStatus.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import { useGovernanceWrite } from '#client/ui/requests/useGovernanceWrite.ts'
import { useReview } from '#client/ui/requests/useReview.ts'
import { bringIntoSight } from '#client/ui/viewport/bringIntoSight.ts'
import { isPortalShare, isShareOpen, type PortalShare } from '#common/crm/messaging/conversations/records.ts'
import { MOST_LETTERS } from '#common/crm/messaging/lifetimes.ts'
import { isTicketOver } from '#common/crm/records/recordLabels.ts'

type Conversation = PortalShare

/** Who outside follows a ticket, and what they and colleagues have written to each other. */
export default function PortalCaseSharing({ record, canEdit }: RecordSectionProps) {
  const t = useText()
  const shares = useRecords('CrmConversation', {
    query: { record_id: record.id, channel: 'PORTAL' },
    sort: '-created_date',
    limit: 20,
  })
  // Takes in shares that are revoked or expired too, so what was written under them is still read.
  const ids = shares.records.map(({ id }) => id)
  // Null stands in while there are no shares to search by. The newest 20 messages come first and
  // are turned round for display, on a copy, so the records themselves keep their order.
  const written = useRecords(
    'CrmMessage',
    ids.length ? { query: { conversation_id: ids }, sort: '-created_date', limit: 20 } : null,
  )
  // What customers follow can also be ended in the archive.
  const isEditor = useRecordLevel(record).level !== 'VIEW'
  const { accounts, error, accountOf, audienceOf, isGone, isReached } = usePortalAccounts(record, isEditor)
  // One write serves all rows, so while it is locked no other share can be revoked either.
  const revoking = useGovernanceWrite('PORTAL_CASE_REVOKE', record.id)
  // Brings the list into sight if the named conversation is among the shares read. `Answer` asks
  // for the same one as its first choice.
  const named = useNamedConversation()
  const [isSharing, setIsSharing] = useState(false)
  const archived = useArchiveWords(record.customer_id)
  // An empty list keeps the share button away until accounts are there. The hint that nobody has
  // joined tests `accounts` itself, so it does not appear before the accounts are known.
  const joined = accounts ?? []
  // The possible audience of an answer. If it is empty the form is not drawn, which `Answer`
  // relies on.
  const live = shares.records.filter(isReached)
  // What a customer has begun ends no sooner.
  const isAtWork = !record.archived_at && !isTicketOver(record.status)
  // The first reason that holds is the one told, so the order matters. A share that is both
  // revoked and past its expiry reads 'Access revoked'. One that is still open but whose account
  // has left says so, even if `can_reply` is true.
  const stateOf = (share: Conversation) => {
    if (share.revoked_at) return t('Access revoked')
    if (!isShareOpen(share)) return t('Access expired')
    if (isGone(share)) return t('No longer an account of this customer')
    return share.can_reply ? t('Read and reply') : t('Read only')
  }
  // The header counts the shares or, if there are none, may say that nobody has joined. A row
  // shows its expiry only while the share reaches somebody, and not for a share the customer began
  // as long as the ticket is at work. Such a share on an open ticket has no date; once the ticket
  // is over or archived, the date appears.
  return (
    <RecordBlock
      title={t('Customer portal conversation')}
      isWaiting={!ids.length && shares.isLoading}
      count={
        ids.length ||
        (accounts && canEdit && !joined.length && (
          <span className="max-md:hidden">
            {archived ?? t('Nobody has joined for this customer yet. Invite them on their page.')}
          </span>
        ))
      }
      actions={
        canEdit &&
        joined.length > 0 && (
          <Button size="sm" variant="ghost" onClick={() => setIsSharing(true)}>
            {t('Share this case')}
          </Button>
        )
      }
    >
      <ErrorNotice error={shares.error ?? written.error ?? error} onRetry={shares.reload} />
      <GovernanceStatus write={revoking} />
      {ids.length > 0 && (
        <ul className="grid gap-sm" ref={named && ids.includes(named) ? bringIntoSight : undefined}>
          {shares.records.filter(isPortalShare).map(share => (
            <li key={share.id} className="flex flex-wrap items-center gap-md">
              <span className="min-w-0 flex-1">
                <bdi>{share.label}</bdi>
                <span className="block type-caption text-muted">
                  <bdi>{accountOf(share)}</bdi> {stateOf(share)}
                  {isReached(share) && !(share.is_theirs && isAtWork) && (
                    <>
                      {' '}
                      · {t('Expires')}: <CrmTime value={share.expires_at} />
                    </>
                  )}
                </span>
              </span>
              {isEditor && !share.revoked_at && (
                <RevokeButton
                  label={t('Revoke this audience')}
                  name={audienceOf(share)}
                  consequence={t(
                    'The customer no longer reads this ticket and its files. If it is shared with them again, they find all that was written.',
                  )}
                  disabled={revoking.isLocked}
                  revoke={() => void revoking.run(revokePortalCase, { conversation_id: share.id }, share.label)}
                />
              )}
            </li>
          ))}
        </ul>
      )}
      {shares.hasMore && (
        <Button size="sm" variant="ghost" busy={shares.isLoading} onClick={shares.loadMore}>
          {t('Older audiences')}
        </Button>
      )}
      {written.hasMore && (
        <Button size="sm" variant="ghost" busy={written.isLoading} onClick={written.loadMore}>
          {t('Older messages')}
        </Button>
      )}
      {written.records.length > 0 && (
        <Messages
          messages={written.records.toReversed().map(message => {
            // With a single share the account would say nothing new, so this is false and the
            // message goes without a name. From two shares on, each message is matched to its
            // share by `conversation_id`.
            const share = ids.length > 1 && shares.records.find(({ id }) => id === message.conversation_id)
            return { ...message, account: share ? accountOf(share) : undefined }
          })}
          reader="STAFF"
          names={{ STAFF: t('Support agent'), CUSTOMER: t('Customer') }}
        />
      )}
      {canEdit && live.length > 0 && <Answer record_id={record.id} live={live} audienceOf={audienceOf} />}
      {isSharing && <ShareCaseDialog record_id={record.id} accounts={joined} onClose={() => setIsSharing(false)} />}
    </RecordBlock>
  )
}

interface AnswerProps {
  record_id: string
  /**
   * Must hold at least one share, since the first serves as the fallback audience.
   */
  live: Conversation[]
  audienceOf: (share: Conversation) => string
}

/**
 * Writes to one share at a time. The draft is kept for the ticket and not for an audience, so
 * choosing another audience leaves the typed text as it is.
 */
function Answer({ record_id, live, audienceOf }: AnswerProps) {
  const t = useText()
  const draft = useCrmDraft('PORTAL_STAFF_REPLY', { body: '', asks_reply: false }, record_id)
  // May name a conversation that is not live, or none; the next line settles that.
  const [chosen, setChosen] = useState(useNamedConversation())
  // Looked up afresh at each render. If the chosen share has been revoked or has expired and so
  // dropped out of `live`, the first one takes its place, which is the newest, as shares are
  // sorted by creation.
  const audience = live.find(({ id }) => id === chosen) ?? live[0]!
  const { body, asks_reply } = draft.fields
  // The audience counts as well as the text. It can change without a click, through the fallback
  // above, and a review made for one customer should not stand for another.
  const [isReviewed, setIsReviewed] = useReview(body, audience.id)
  return (
    <form
      className="mt-lg grid gap-md"
      aria-label={t('Publish staff response')}
      onSubmit={event => {
        // Keeps the browser from submitting the form itself, which would reload the page.
        event.preventDefault()
        // A form can also be submitted without its button, so the tick is asked for here again.
        if (isReviewed)
          void draft.run(answerPortalCase, { conversation_id: audience.id, body, asks_reply }, audience.label)
      }}
    >
      <fieldset disabled={draft.isLocked} className="grid gap-md">
        {live.length > 1 && (
          <ChoiceField
            label={t('Response audience')}
            value={audience.id}
            onChange={setChosen}
            options={live.map(share => [share.id, audienceOf(share)] as const)}
          />
        )}
        <FormField label={t('Customer-facing message')}>
          <Textarea
            maxLength={MOST_LETTERS}
            value={body}
            onChange={event => draft.update('body', event.target.value)}
          />
        </FormField>
        <Checkbox checked={asks_reply} onCheckedChange={on => draft.update('asks_reply', on)}>
          {t('This response asks the customer for information or a reply')}
        </Checkbox>
        <Checkbox checked={isReviewed} onCheckedChange={setIsReviewed}>
          {t('I reviewed the case, audience and outward response.')}
        </Checkbox>
      </fieldset>
      <DraftFooter draft={draft} saveLabel={t('Publish portal response')} canSave={isReviewed && !!body.trim()} />
    </form>
  )
}
