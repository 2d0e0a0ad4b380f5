import { useRecord } from '#client/core/data/useRecord.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useText } from '#client/email/copies/copy.ts'
import { SubmittedCopy } from '#client/email/copies/SubmittedCopy.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'

interface SubmittedCopiesProps {
  connectionId: string
  folderId: string
  /** Opens the sent mail with this id. */
  onRead?: (id: string) => void
  isRenamed?: boolean
}

/** The copies of sent mails in one folder, the newest first. */
export function SubmittedCopies({ connectionId, folderId, onRead, isRenamed }: SubmittedCopiesProps) {
  const t = useText()
  const { record: mailbox } = useRecord('MailboxConnection', connectionId)
  const { record: folder } = useRecord('MailFolder', folderId)
  const { records, isLoading, error, reload, hasMore, loadMore } = useRecords('OutgoingEmail', {
    query: { connectionId, copyFolderIds: folderId },
    sort: '-created_date',
    projection: 'row',
    limit: 50,
  })
  if (!records.length && (isLoading || error)) return <UnreadRecords error={error} reload={reload} />
  return (
    <>
      <ul className="divide-line grid divide-y">
        {records.flatMap(email =>
          (email.copies ?? [])
            .filter(copy => copy.folderId === folderId)
            .map(copy => (
              <SubmittedCopy
                key={copy.id}
                email={email}
                copy={copy}
                connectionRevision={mailbox?.revision ?? copy.connectionRevision}
                path={folder?.path ?? copy.path}
                onRead={onRead && (() => onRead(email.id))}
                isRenamed={isRenamed}
              />
            )),
        )}
      </ul>
      {hasMore && (
        <Button type="button" variant="outline" size="sm" onClick={loadMore}>
          {t('More original copies')}
        </Button>
      )}
    </>
  )
}
