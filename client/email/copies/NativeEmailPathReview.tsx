import { useRecord } from '#client/core/data/useRecord.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { NativeEmailLocationStatus } from '#client/email/actions/NativeEmailLocationStatus.tsx'
import { useOperationText } from '#client/email/actions/useOperationText.ts'
import { useText } from '#client/email/copies/copy.ts'
import { SubmittedCopies } from '#client/email/copies/SubmittedCopies.tsx'
import { SubmittedCopy } from '#client/email/copies/SubmittedCopy.tsx'
import { summarizeOriginalMessage } from '#client/email/shared/list/messageSummary.ts'
import { Dialog, DialogContent, DialogDescription, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { formatNumber } from '#common/core/text/numbers.ts'

interface NativeEmailPathReviewProps {
  operation: RecordOf<'MailboxOperation'>
  onClose: () => void
}

const MOST_SHOWN = 50

/** Shows something that was done on the mail server, and where that is now. Each can be looked at afresh. */
export default function NativeEmailPathReview({ operation, onClose }: NativeEmailPathReviewProps) {
  const t = useText()
  const { formatDate } = useDates()
  const describe = useOperationText()
  const { kind, connectionId, created_date, path, copies, outgoingId } = operation
  const { records: folders } = useRecords('MailFolder', { query: { connectionId }, sort: 'path', limit: 1000 })
  const renamed = kind === 'RENAME_FOLDER' ? folders.find(folder => folder.path === path) : undefined
  return (
    <Dialog open onOpenChange={onClose}>
      <DialogContent>
        <DialogHeader>
          <DialogTitle>{t('Original action and review paths')}</DialogTitle>
          <DialogDescription>
            {describe(operation)} · {formatDate(created_date, { dateStyle: 'medium', timeStyle: 'short' })}
          </DialogDescription>
        </DialogHeader>
        <div className="mt-lg grid gap-lg">
          {outgoingId ? (
            <CopiesOfMail outgoingId={outgoingId} folders={folders} />
          ) : (
            !!copies?.length && <MovedMails operation={operation} folders={folders} />
          )}
          {renamed && <RenameLocationQualification folder={renamed} />}
        </div>
      </DialogContent>
    </Dialog>
  )
}

type Folders = readonly RecordOf<'MailFolder'>[]

/** Where the mails are by now that this was about. */
function MovedMails({ operation, folders }: { operation: RecordOf<'MailboxOperation'>; folders: Folders }) {
  const t = useText()
  const { language } = useLanguage()
  const { connectionId, copies = [], path } = operation
  const ids = [...new Set(copies.map(({ sourceId }) => sourceId))]
  const shown = ids.slice(0, MOST_SHOWN)
  const { records, isLoading, error, reload } = useRecords('RetrievedMessage', {
    query: { connectionId, id: shown },
    projection: 'row',
    limit: MOST_SHOWN,
  })
  if (!records.length && (isLoading || error)) return <UnreadRecords error={error} reload={reload} />
  const target = folders.find(folder => folder.path === path)?.id
  return (
    <section aria-label={t('Since then')} className="grid gap-sm">
      <h3 className="font-medium">{t('Since then')}</h3>
      <ul className="grid gap-sm">
        {shown.map(id => {
          const mail = records.find(each => each.id === id)
          const location = mail?.locations.find(({ folderId }) => folderId === target) ?? mail?.locations[0]
          return (
            <li key={id}>
              {mail && <bdi>{summarizeOriginalMessage(mail, language).subject}</bdi>}
              {mail && location ? (
                <NativeEmailLocationStatus
                  placed={{ mail, folderId: location.folderId }}
                  folder={folders.find(({ id }) => id === location.folderId)}
                />
              ) : (
                <p className="text-muted">{t('Not in this mailbox any more')}</p>
              )}
            </li>
          )
        })}
      </ul>
      {ids.length > shown.length && (
        <p className="text-muted">{t('and {0} more', formatNumber(ids.length - shown.length, language))}</p>
      )}
    </section>
  )
}

/** Where the copies of a sent mail are by now. */
function CopiesOfMail({ outgoingId, folders }: { outgoingId: string; folders: Folders }) {
  const t = useText()
  const { record: email, error, reload } = useRecord('OutgoingEmail', outgoingId)
  const { record: mailbox } = useRecord('MailboxConnection', email?.connectionId)
  if (!email) return <UnreadRecords error={error} reload={reload} />
  return (
    <section aria-label={t('Since then')} className="grid gap-sm">
      <h3 className="font-medium">{t('Since then')}</h3>
      {email.copies?.length ? (
        <ul className="grid">
          {email.copies.map(copy => (
            <SubmittedCopy
              key={copy.id}
              email={email}
              copy={copy}
              connectionRevision={mailbox?.revision ?? copy.connectionRevision}
              path={folders.find(({ id }) => id === copy.folderId)?.path}
            />
          ))}
        </ul>
      ) : (
        <p className="text-muted">{t('This copy is not on the mail server any more')}</p>
      )}
    </section>
  )
}

/** Finds the copies of sent mails again that lay in a folder when it got another name. */
function RenameLocationQualification({ folder }: { folder: RecordOf<'MailFolder'> }) {
  const t = useText()
  return (
    <section aria-label={t('Qualify original outgoing locations after rename')} className="grid gap-sm">
      <h3 className="font-medium">{t('Qualify original outgoing locations after rename')}</h3>
      <p className="text-muted">
        {t(
          'After the path review, check the exact original UID and bytes. No message is sent, moved or copied by this action.',
        )}
      </p>
      <SubmittedCopies connectionId={folder.connectionId} folderId={folder.id} isRenamed />
    </section>
  )
}
