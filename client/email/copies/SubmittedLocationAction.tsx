import { useState } from 'react'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { requireDone } from '#client/email/actions/data.ts'
import { nameOfFolder } from '#client/email/actions/nameOfFolder.ts'
import { useText } from '#client/email/copies/copy.ts'
import { operateSubmittedLocation } from '#client/email/copies/data.ts'
import { useCopyCheck, usePresence } from '#client/email/copies/SubmittedCopy.tsx'
import { summarizeOutgoingMessage } from '#client/email/shared/list/messageSummary.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { Dialog, DialogContent, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { takesMail } from '#common/email/actions/folderActions.ts'
import type { SubmittedActionKind, SubmittedLocation } from '#common/email/records.ts'

interface SubmittedLocationActionProps {
  outgoingId: string
  locationId: string
  onClose: () => void
}

/** Does one thing to one copy of a sent mail on the mail server, for all who share the mailbox. */
export default function SubmittedLocationAction({ outgoingId, locationId, onClose }: SubmittedLocationActionProps) {
  const t = useText()
  const { record: email, error, reload } = useRecord('OutgoingEmail', outgoingId)
  const copy = email?.copies?.find(({ id }) => id === locationId)
  if (email && copy) return <CopyAction key={copy.id} email={email} copy={copy} onClose={onClose} />
  return (
    <Dialog open onOpenChange={onClose}>
      <DialogContent aria-describedby={undefined}>
        <DialogTitle>{t('Original outgoing server action')}</DialogTitle>
        {email ? (
          <p>{t('This copy is not on the mail server any more')}</p>
        ) : (
          <UnreadRecords error={error} reload={reload} />
        )}
      </DialogContent>
    </Dialog>
  )
}

interface CopyActionProps {
  email: RecordOf<'OutgoingEmail'>
  copy: SubmittedLocation
  onClose: () => void
}

function CopyAction({ email, copy, onClose }: CopyActionProps) {
  const t = useText()
  const { language } = useLanguage()
  const { connectionId } = email
  const request = useRequest('MAILBOX_OPERATION', connectionId)
  const { record: mailbox } = useRecord('MailboxConnection', connectionId)
  const { records } = useRecords('MailFolder', { query: { connectionId }, sort: 'path', limit: 1000 })
  const { isChecking, check } = useCopyCheck(email, copy)
  const [kind, setKind] = useState<SubmittedActionKind>('COPY_SUBMITTED')
  const [folderId, setFolderId] = useState('')
  const isMark = kind === 'SET_SUBMITTED_SEEN'
  const folder = records.find(({ id }) => id === copy.folderId)
  const offered = records.filter(each => takesMail(each) && each.id !== copy.folderId)
  const presence = usePresence({ copy, connectionRevision: mailbox?.revision ?? 0, path: folder?.path })
  const { subject } = summarizeOutgoingMessage(email, language)
  const asked = {
    outgoing_id: email.id,
    location_id: copy.id,
    kind,
    ...(isMark ? { seen: !copy.seen } : { folder_id: folderId }),
  }
  return (
    <FormDialog
      title={t('Original outgoing server action')}
      description={t('One action on this exact original server location. The email will not be sent again.')}
      saveLabel={t('Confirm one original action')}
      canSave={isMark || !!folderId}
      request={request}
      save={() => request.send(operateSubmittedLocation, asked, subject).then(requireDone)}
      onClose={onClose}
    >
      <div className="grid justify-items-start gap-xs">
        <p className="font-medium">
          <bdi>{subject}</bdi> · <bdi>{folder ? nameOfFolder(folder, language) : copy.path}</bdi>
        </p>
        <output className="text-muted">
          {presence} · {copy.seen === undefined ? t('Read state unobserved') : copy.seen ? t('Read') : t('Unread')}
        </output>
        <Button type="button" variant="outline" size="sm" busy={isChecking} onClick={() => void check()}>
          {t('Check original server state')}
        </Button>
      </div>
      <ChoiceField
        label={t('Original server action')}
        value={kind}
        onChange={setKind}
        options={[
          ['COPY_SUBMITTED', t('Copy')],
          ['MOVE_SUBMITTED', t('Move')],
          ...(copy.seen === undefined
            ? []
            : [['SET_SUBMITTED_SEEN', copy.seen ? t('Mark unread') : t('Mark read')] as const]),
        ]}
      />
      {!isMark && (
        <ChoiceField
          label={t('Exact observed destination')}
          placeholder={t('Choose observed server folder')}
          value={folderId}
          onChange={setFolderId}
          options={offered.map(({ id, path }) => [id, path] as const)}
        />
      )}
    </FormDialog>
  )
}
