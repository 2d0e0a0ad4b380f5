import { useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/email/actions/copy.ts'
import { changeOnServer, type PlacedMail } from '#client/email/actions/data.ts'
import { fileMails } from '#client/email/actions/fileMails.ts'
import { nameOfFolder } from '#client/email/actions/nameOfFolder.ts'
import { NativeEmailLocationStatus } from '#client/email/actions/NativeEmailLocationStatus.tsx'
import { openFolderName } from '#client/email/actions/openServerActions.ts'
import { Command, CommandEmpty, CommandInput, CommandItem, CommandList } from '#client/ui/command/Command.tsx'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaFolder } from '#client/ui/icons/RiridaFolder.ts'
import { RiridaFolderPlus } from '#client/ui/icons/RiridaFolderPlus.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '#client/ui/kit/Dialog.tsx'
import { SegmentedControl } from '#client/ui/kit/SegmentedControl.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { formatNumber } from '#common/core/text/numbers.ts'
import { takesMail } from '#common/email/actions/folderActions.ts'

interface NativeEmailRemoteActionProps {
  connectionId: string
  mails: readonly PlacedMail[]
  isFolderMissing?: boolean
  onClose: () => void
}

/** Says where mails lie on their server, and puts them, or copies of them, into the folder on which somebody presses. */
export default function NativeEmailRemoteAction(props: NativeEmailRemoteActionProps) {
  const { connectionId, mails, isFolderMissing, onClose } = props
  const t = useText()
  const { language } = useLanguage()
  const [kind, setKind] = useState<'MOVE' | 'COPY'>('MOVE')
  const list = useRecords('MailFolder', { sort: 'path', limit: 1000 })
  const folders = list.records.filter(folder => folder.connectionId === connectionId)
  const from = new Set(mails.map(({ folderId }) => folderId))
  const offered = folders.filter(folder => takesMail(folder) && !(from.size === 1 && from.has(folder.id)))
  const [only] = mails.length === 1 ? mails : []

  function choose(folder: (typeof folders)[number]) {
    onClose()
    if (kind === 'MOVE') return fileMails(mails, folder)
    void attempt(() => changeOnServer(mails, { folder, isCopy: true }), {
      failed: t('The mail server did not change this'),
      done: t('Copied to {0}', nameOfFolder(folder)),
    })
  }
  return (
    <Dialog open onOpenChange={onClose}>
      <DialogContent {...(!isFolderMissing && { 'aria-describedby': undefined })}>
        <DialogHeader>
          <DialogTitle>
            {only
              ? t('Move or copy this message')
              : t('Move or copy {0} messages', formatNumber(mails.length, language))}
          </DialogTitle>
          {isFolderMissing && (
            <DialogDescription>
              {t('The mail server does not say which folder it keeps for this. Choose one, or make it.')}
            </DialogDescription>
          )}
          {only && <NativeEmailLocationStatus placed={only} folder={folders.find(({ id }) => id === only.folderId)} />}
        </DialogHeader>
        <div className="mt-lg grid gap-md">
          <SegmentedControl
            value={kind}
            onValueChange={setKind}
            options={[
              { value: 'MOVE', label: t('Move') },
              { value: 'COPY', label: t('Copy') },
            ]}
          />
          {!folders.length && (list.isLoading || list.error) ? (
            <UnreadRecords {...list} />
          ) : (
            <Command loop label={t('Choose a folder')}>
              <CommandInput placeholder={t('Find a folder')} />
              <CommandList label={t('Choose a folder')}>
                <CommandEmpty>{t('No folder found')}</CommandEmpty>
                {offered.map(folder => (
                  <CommandItem
                    key={folder.id}
                    value={folder.id}
                    keywords={[folder.path, nameOfFolder(folder)]}
                    onSelect={() => choose(folder)}
                  >
                    <RiridaFolder size={16} />
                    <bdi>{folder.path === folder.name ? nameOfFolder(folder) : folder.path}</bdi>
                  </CommandItem>
                ))}
              </CommandList>
            </Command>
          )}
        </div>
        <DialogFooter>
          <Button variant="outline" className="me-auto" onClick={() => openFolderName({ connectionId })}>
            <RiridaFolderPlus size={16} />
            {t('New folder')}
          </Button>
          <Button variant="outline" onClick={onClose}>
            {t('Cancel')}
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}
