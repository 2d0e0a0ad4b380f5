import { useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { nameOfFolder } from '#client/email/actions/nameOfFolder.ts'
import { openFolderName } from '#client/email/actions/openServerActions.ts'
import { useText } from '#client/email/mailbox/copy.ts'
import { lookForMail } from '#client/email/mailbox/data.ts'
import { RiridaPencil } from '#client/ui/icons/RiridaPencil.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '#client/ui/kit/Dialog.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'

interface FolderInventoryProps {
  connectionId: string
  onClose: () => void
}

/** All folders that the mail server had when somebody last looked, also those that hold no mails. */
export default function FolderInventory({ connectionId, onClose }: FolderInventoryProps) {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const list = useRecords('MailFolder', { query: { connectionId }, sort: 'path', limit: 1000 })
  const [isChecking, setIsChecking] = useState(false)
  const [problem, setProblem] = useState<unknown>()
  const folders = list.records.filter(({ remotePathRetired }) => !remotePathRetired)
  const observed = folders.map(({ observedAt }) => observedAt).toSorted()

  async function check() {
    setIsChecking(true)
    setProblem(undefined)
    await lookForMail({ connection_id: connectionId }).catch(setProblem)
    setIsChecking(false)
  }
  return (
    <Dialog open onOpenChange={onClose}>
      <DialogContent>
        <DialogHeader>
          <DialogTitle>{t('Server folder inventory')}</DialogTitle>
          <DialogDescription>
            {t(
              'This is the last observed server inventory. Retrieved messages and Ririda drafts stay in their original sections.',
            )}
          </DialogDescription>
        </DialogHeader>
        {!folders.length && (list.isLoading || list.error) ? (
          <UnreadRecords {...list} />
        ) : (
          <div className="mt-lg grid gap-sm">
            {folders.length ? (
              <>
                <time className="text-muted" dateTime={observed.at(-1)}>
                  {formatDate(observed.at(-1), { dateStyle: 'medium', timeStyle: 'short' })}
                </time>
                <ul className="grid gap-xs">
                  {folders.map(folder => (
                    <li key={folder.id} className="flex min-h-control items-center gap-xs">
                      <bdi>{nameOfFolder({ name: folder.path }, language)}</bdi>
                      {!folder.selectable && ` · ${t('Not selectable')}`}
                      {!folder.specialUse && (
                        <RiridaIconButton
                          label={`${t('Rename')}: ${folder.path}`}
                          className="ms-auto"
                          onClick={() => openFolderName({ connectionId, folder })}
                        >
                          <RiridaPencil size={16} />
                        </RiridaIconButton>
                      )}
                    </li>
                  ))}
                </ul>
              </>
            ) : (
              t('The server folder inventory has not been observed for this connection.')
            )}
            <ErrorNotice error={problem} />
          </div>
        )}
        <DialogFooter>
          <Button variant="outline" className="me-auto" onClick={() => openFolderName({ connectionId })}>
            {t('New folder')}
          </Button>
          <Button variant="outline" busy={isChecking} onClick={() => void check()}>
            {t('Check server folders')}
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}
