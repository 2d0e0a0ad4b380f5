import '#client/crm/messaging/mail/mail.css'
import { useCallback, useMemo } from 'react'
import { Link } from 'react-router'
import { useRecords } from '#client/core/data/useRecords.ts'
import { usePreference } from '#client/core/device/usePreference.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { CrmPageHeader } from '#client/crm/foundation/shared/CrmPageHeader.tsx'
import { useText } from '#client/crm/messaging/mail/copy.ts'
import { useMailAuthors } from '#client/crm/messaging/mail/useMailAuthors.ts'
import { useMailCases } from '#client/crm/messaging/mail/useMailCases.ts'
import { useCustomerName } from '#client/crm/records/shared/customerNames.ts'
import { summarizeOriginalMessage } from '#client/email/shared/list/messageSummary.ts'
import { MessageTable } from '#client/email/shared/list/MessageTable.tsx'
import { openMail } from '#client/email/shared/openMail.ts'
import { preloadEmail } from '#client/email/shared/preloadEmail.ts'
import { ReceivingNotice } from '#client/email/shared/ReceivingNotice.tsx'
import { useMailboxWatch } from '#client/email/shared/useMailboxWatch.ts'
import { useReceivingProblem } from '#client/email/shared/useReceivingProblem.tsx'
import { RiridaUser } from '#client/ui/icons/RiridaUser.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { EmptyListDrawing } from '#client/ui/kit/drawings.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { usePersonOf } from '#client/ui/people/usePersonOf.ts'
import type { RecordOf } from '#common/core/records.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import { titleOfCrmSection } from '#common/crm/foundation/sections.ts'
import { sectionOfRecord } from '#common/crm/records/records.ts'
import { sameAddress } from '#common/email/compose/parseRecipients.ts'

const readId = (stored: unknown) => (typeof stored === 'string' ? stored : '')

/** The mails of a mailbox, first those that wait for an answer, each with the customer who has written it and the records to which it belongs. */
export default function CrmEmailInbox() {
  const t = useText()
  const { language } = useLanguage()
  const found = useRecords('MailboxConnection', { sort: 'name', limit: 1000 })
  const [asked, keep] = usePreference('ririda:crm-mailbox', readId)
  const mailbox = found.records.find(({ id }) => id === asked) ?? found.records[0]
  return (
    <AppPage className="customer-emails">
      <CrmPageHeader
        title={pickLanguageText(language, ...titleOfCrmSection('email'))}
        description={t('Messages from mailboxes you are authorized to read.')}
        actions={
          found.records.length > 1 && (
            <ChoiceField
              label={t('Mailbox')}
              value={mailbox?.id ?? ''}
              onChange={id => keep(() => id)}
              options={found.records.map(({ id, name, address }) => [id, `${name} · ${address}`])}
            />
          )
        }
      />
      {mailbox ? (
        <Mails key={mailbox.id} mailbox={mailbox} />
      ) : found.isLoading || found.error ? (
        <UnreadRecords error={found.error} reload={found.reload} />
      ) : (
        <AppEmptyState
          illustration={<EmptyListDrawing />}
          title={t('No readable mailbox is available.')}
          description={t('Connect one, or ask whoever manages a shared one to let you in.')}
          action={
            <Button asChild>
              <Link to={createPageUrl('CRM', { section: 'mailboxes' })}>{t('Connect mailbox')}</Link>
            </Button>
          }
        />
      )}
    </AppPage>
  )
}

type Mail = RecordOf<'RetrievedMessage'>

const preload = ({ id }: Mail) => preloadEmail(id)

/** More can hardly wait at once. Who has waited longer stands first. */
const MOST_WAITING = 200

function Mails({ mailbox }: { mailbox: RecordOf<'MailboxConnection'> }) {
  const t = useText()
  const personOf = usePersonOf()
  const { id: connectionId, address } = mailbox
  const { authorOf } = useMailAuthors()
  useMailboxWatch(mailbox)
  const { problem } = useReceivingProblem(mailbox, mailbox.selectedFolders?.[0] ?? 'INBOX')
  const { records, isLoading, error, hasMore, loadMore, reload } = useRecords('RetrievedMessage', {
    query: { connectionId },
    sort: '-created_date',
    projection: 'row',
    limit: 50,
  })
  const questions = useRecords('CrmEmailQuestion', {
    query: { connection_id: connectionId },
    sort: 'waiting_since',
    limit: MOST_WAITING,
  }).records
  const id = questions.map(({ message_id }) => message_id).toSorted()
  const asked = useRecords(
    'RetrievedMessage',
    id.length ? { query: { id }, projection: 'row', limit: id.length } : null,
  )
  const waiting = useMemo(
    () => asked.records.toSorted((one, other) => one.created_date.localeCompare(other.created_date)),
    [asked.records],
  )
  // What was sent from here stands with what it answers.
  const mails = useMemo(
    () => [
      ...waiting,
      ...records.filter(
        mail => !sameAddress(authorOf(mail)?.address ?? '', address) && !waiting.some(({ id }) => id === mail.id),
      ),
    ],
    [records, waiting, address, authorOf],
  )
  const groupOf = useCallback(
    (mail: Mail) => (waiting.includes(mail) ? t('Waiting for an answer') : t('All others')),
    [waiting, t],
  )
  const casesOf = useMailCases(mails)
  const threadId = questions.map(({ thread_id }) => thread_id).toSorted()
  const answers = useRecords(
    'OutgoingEmail',
    threadId.length
      ? { query: { threadId, state: ['QUEUED', 'SENDING', 'UNKNOWN'] }, projection: 'row', limit: MOST_WAITING }
      : null,
  ).records
  const open = useCallback(({ id }: Mail) => openMail({ mailboxId: connectionId, messageId: id }), [connectionId])
  const draw = useCallback(
    (mail: Mail) => {
      const { customer_id, records } = casesOf(mail)
      const answer = answers.find(
        each => each.threadId === mail.threadId && !each.is_automatic && each.created_date > mail.created_date,
      )
      return (
        <>
          {answer && (
            <span className="mail-answered">
              {answer.state === 'UNKNOWN'
                ? t('{0} has answered, it may not have left', personOf(answer.created_by).name)
                : t('{0} has answered, it has not left yet', personOf(answer.created_by).name)}
            </span>
          )}
          {customer_id && <CustomerMark id={customer_id} sender={mail.parsed.from[0]?.name} />}
          {records.map(({ id, kind, title }) => (
            <Link key={id} to={createPageUrl('CRM', { section: sectionOfRecord(kind), record: id })}>
              <bdi>{title}</bdi>
            </Link>
          ))}
        </>
      )
    },
    [casesOf, answers, personOf, t],
  )
  return (
    <>
      {problem && <ReceivingNotice problem={problem} className="mb-md" />}
      <MessageTable
        messages={mails}
        scope={connectionId}
        groupOf={waiting.length ? groupOf : undefined}
        summarize={summarizeOriginalMessage}
        onOpen={open}
        onNear={preload}
        renderMarks={draw}
        onNearEnd={hasMore ? loadMore : undefined}
      >
        {isLoading || error ? (
          <UnreadRecords error={error} reload={reload} />
        ) : (
          <AppEmptyState
            illustration={<EmptyListDrawing />}
            title={t('No messages have been retrieved from this mailbox.')}
          />
        )}
      </MessageTable>
    </>
  )
}

/** Whoever is called there as in their mail needs no second name. */
function CustomerMark({ id, sender }: { id: string; sender?: string }) {
  const name = useCustomerName(id)
  return (
    <Link to={createPageUrl('CRM', { section: 'contacts', customer: id })} aria-label={name} data-tooltip={name}>
      {name === sender ? <RiridaUser size={14} /> : <bdi>{name}</bdi>}
    </Link>
  )
}
