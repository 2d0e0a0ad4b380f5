import '#client/crm/messaging/mail/mail.css'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useFieldAccess } from '#client/crm/foundation/shared/useClosedFields.ts'
import { CaseParticipantsPanel } from '#client/crm/messaging/mail/CaseParticipantsPanel.tsx'
import { useText } from '#client/crm/messaging/mail/copy.ts'
import { listMailReaders } from '#client/crm/messaging/mail/data.ts'
import { type CaseEmail, useCaseEmails } from '#client/crm/messaging/mail/useCaseEmails.ts'
import { useMailAuthors } from '#client/crm/messaging/mail/useMailAuthors.ts'
import { openParticipant } from '#client/crm/messaging/shared/openParticipant.ts'
import { RecordBlock } from '#client/crm/records/shared/RecordBlock.tsx'
import type { RecordSectionProps } from '#client/crm/records/shared/RecordSection.ts'
import { useNamedConversation } from '#client/crm/records/shared/useNamedConversation.ts'
import { useRecordDates } from '#client/crm/records/shared/useRecordDates.ts'
import { useRecordWords } from '#client/crm/records/shared/useRecordWords.ts'
import { listRecordRecipients } from '#client/email/shared/compose/data.ts'
import { openCompose } from '#client/email/shared/openCompose.ts'
import { openMail } from '#client/email/shared/openMail.ts'
import { outcomeLabel } from '#client/email/shared/outgoingStatusLabel.ts'
import { useMailboxWatch } from '#client/email/shared/useMailboxWatch.ts'
import { useMaySendEmail } from '#client/email/shared/useMaySendEmail.ts'
import { RiridaArrowRight } from '#client/ui/icons/RiridaArrowRight.ts'
import { RiridaPencil } from '#client/ui/icons/RiridaPencil.ts'
import { RiridaReply } from '#client/ui/icons/RiridaReply.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Face } from '#client/ui/people/PersonAvatar.tsx'
import { bringIntoSight } from '#client/ui/viewport/bringIntoSight.ts'
import type { RecordOf } from '#common/core/records.ts'
import { sameAddress } from '#common/email/compose/parseRecipients.ts'
import { dateOfMail } from '#common/email/read/dateOfMail.ts'
import type { MailAddress } from '#common/email/records.ts'

const follows = ['CrmCustomer', 'CrmParticipant', 'CrmRelationship']
/** Whoever does not see how customers are reached knows those who have written. */
const followsUnseen = [...follows, 'RetrievedMessage']

/** What people have written to the customer about a record, what has come back, and who takes part in it. */
export default function CaseEmailPanel({ record, canEdit }: RecordSectionProps) {
  const t = useText()
  const { id: record_id } = record
  const { emails, mailboxes, isLoading, error, hasMore, loadMore, reload } = useCaseEmails(record_id)
  const canWrite = useMaySendEmail() && canEdit
  const { isHidden } = useFieldAccess()
  const known = useAnswer(
    async () => (canWrite ? listRecordRecipients({ record_id, __fresh: true }) : undefined),
    ({ entity, id }) => id === record_id || (isHidden('contact_points') ? followsUnseen : follows).includes(entity),
    `${record_id} ${canWrite}`,
  )
  const readers = useAnswer(
    () => listMailReaders({ record_id, __fresh: true }),
    ({ entity, id }) => id === record_id || entity === 'CrmEmailConnection',
    record_id,
  )
  const { authorOf, isOurs } = useMailAuthors()
  const isKnown = (address = '') =>
    !known.answer || isOurs(address) || known.answer.some(person => sameAddress(person.address, address))
  const named = useNamedConversation()
  /** The last that the customer has said stands there as it is. */
  const last = emails.find(({ received, isOurs: isAnswer }) => {
    const address = received && authorOf(received)?.address
    return !!received && !isAnswer && (named ? received.threadId === named : isKnown(address)) && !isOurs(address ?? '')
  })

  return (
    <>
      <RecordBlock
        title={t('Connected email')}
        isDaily
        count={emails.length ? !hasMore && emails.length : !isLoading && !error && t('No visible case email.')}
        isWaiting={(isLoading || readers.isLoading) && !emails.length}
        actions={
          canWrite && (
            <Button size="sm" variant="outline" onClick={() => openCompose({ record_id })}>
              <RiridaPencil size={16} />
              {t('New email')}
            </Button>
          )
        }
      >
        {mailboxes.map(mailbox => (
          <NewMail key={mailbox.id} mailbox={mailbox} />
        ))}
        <ErrorNotice error={error} onRetry={reload} />
        {readers.answer && <ClosedMail readers={readers.answer} owner={record.owner_email} />}
        {emails.length > 0 && (
          <ul
            aria-label={t('Case email history')}
            className="case-emails"
            ref={named && last ? bringIntoSight : undefined}
          >
            {emails.map(email => (
              <EmailRow
                key={email.id}
                email={email}
                record_id={record_id}
                author={email.received && authorOf(email.received)}
                isOpen={email === last}
                canWrite={canWrite}
                isBarred={canEdit && !canWrite}
                needsReview={
                  !!email.received &&
                  !email.isOurs &&
                  !email.received.parsed.isAutomatic &&
                  !isKnown(authorOf(email.received)?.address)
                }
              />
            ))}
          </ul>
        )}
        {hasMore && (
          <Button size="sm" variant="ghost" busy={isLoading} onClick={loadMore}>
            {t('More emails')}
          </Button>
        )}
      </RecordBlock>
      <CaseParticipantsPanel record={record} canEdit={canEdit} />
    </>
  )
}

/** What comes into this mailbox comes at once, for as long as the record is open. */
function NewMail({ mailbox }: { mailbox: RecordOf<'MailboxConnection'> }) {
  useMailboxWatch(mailbox)
  return null
}

/** Says who can not read the mail, if that is the person, or whoever has the record: customers may wait there. */
function ClosedMail({ readers, owner }: { readers: readonly string[]; owner: string }) {
  const t = useText()
  const { language } = useLanguage()
  const { person } = useRecordWords()
  const { user } = useAuth()
  if (user && !readers.includes(user.email)) {
    const names = new Intl.ListFormat(language).format(readers.map(email => person(email).name))
    return (
      <Notice>
        {names
          ? t('There is email about this in a mailbox that you may not read. {0} can.', names)
          : t('There is email about this in a mailbox that you may not read.')}
      </Notice>
    )
  }
  if (readers.includes(owner)) return null
  return <Notice>{t('{0} is in charge here, but may not read this email.', person(owner).name)}</Notice>
}

interface EmailRowProps {
  email: CaseEmail
  record_id: string
  /** Of a mail that was received. */
  author?: MailAddress
  isOpen: boolean
  canWrite: boolean
  /** Nothing but their role keeps the person from answering. */
  isBarred: boolean
  /** It is from somebody who is neither the customer nor takes part. */
  needsReview: boolean
}

const troubled = ['REJECTED', 'NOT_SUBMITTED', 'UNKNOWN', 'BLOCKED', 'PARTIAL']

function EmailRow({
  email: { received, sent, date, isOurs },
  record_id,
  author,
  isOpen,
  canWrite,
  isBarred,
  needsReview,
}: EmailRowProps) {
  const t = useText()
  const { language } = useLanguage()
  const { moment } = useRecordDates()
  const { person } = useRecordWords()
  const written = received ? dateOfMail(received) : date
  const time = <time dateTime={written}>{moment(written)}</time>
  if (sent) {
    const {
      id,
      connectionId: mailboxId,
      subject,
      state,
      created_by,
      fromAddress,
      recipients,
      delivery,
      notBefore,
      returned,
      is_automatic,
    } = sent
    const isPlanned = state === 'QUEUED' && delivery.mode === 'SCHEDULED'
    const to = recipients.flatMap(({ role, address }) => (role === 'BCC' ? [] : address)).join(', ')
    return (
      <li className="case-email">
        <RiridaArrowRight size={14} className="rtl:-scale-x-100" aria-label={t('Sent')} />
        <bdi>{is_automatic ? t('Sent automatically') : person(created_by).name}</bdi>
        <button type="button" dir="auto" onClick={() => openMail({ mailboxId, outgoingId: id, record_id })}>
          {subject || t('No subject')}
          <small dir="ltr" className="ms-sm text-muted">{`${fromAddress} → ${to}`}</small>
        </button>
        <span data-waiting={troubled.includes(state) || !!returned?.length || undefined}>
          {outcomeLabel(sent, language)}
        </span>
        {isPlanned ? <time dateTime={notBefore}>{t('Leaves {0}', moment(notBefore))}</time> : time}
      </li>
    )
  }
  const { id, connectionId: mailboxId, parsed } = received
  const { subject, text, to, cc } = parsed
  const name = author?.name || author?.address || t('Unknown sender')
  const open = () => openMail({ mailboxId, messageId: id, record_id })
  const answer = (mode: 'SINGLE' | 'ALL') => openCompose({ mailboxId, record_id, reply: { sourceId: id, mode } })
  if (!isOpen)
    return (
      <li className="case-email">
        {isOurs ? (
          <RiridaArrowRight size={14} className="rtl:-scale-x-100" aria-label={t('Sent')} />
        ) : (
          <RiridaReply size={14} className="rtl:-scale-x-100" aria-label={t('Received')} />
        )}
        <bdi>{name}</bdi>
        <button type="button" dir="auto" onClick={open}>
          {subject || t('No subject')}
        </button>
        {needsReview ? (
          <button type="button" data-waiting onClick={() => openParticipant({ record_id, mail: received })}>
            {t('Customer association needs review')}
          </button>
        ) : (
          <span />
        )}
        {time}
      </li>
    )
  return (
    <li className="case-email-open">
      <Face name={name} size={22} aria-hidden />
      <p>
        <bdi>{name}</bdi>
        <button type="button" dir="auto" onClick={open}>
          {subject || t('No subject')}
        </button>
      </p>
      {time}
      <p dir="auto">{text}</p>
      {isBarred && <div className="text-muted">{t('To answer here, your role needs “Send email”.')}</div>}
      {canWrite && (
        <div>
          <Button size="sm" variant="outline" onClick={() => answer('SINGLE')}>
            <RiridaReply size={16} className="rtl:-scale-x-100" />
            {t('Reply')}
          </Button>
          {to.length + cc.length > 1 && (
            <Button size="sm" variant="ghost" onClick={() => answer('ALL')}>
              {t('Reply-All')}
            </Button>
          )}
        </div>
      )}
    </li>
  )
}
