import { useEffect, useRef, useState, useSyncExternalStore } from 'react'
import { PasswordInput } from '#client/account/shared/password/PasswordInput.tsx'
import { useText } from '#client/crm/foundation/offline/copy.ts'
import { offlineCopy, useOfflineCopy } from '#client/crm/foundation/offline/offlineCopy.ts'
import { offlineEdits } from '#client/crm/foundation/offline/offlineEdits.ts'
import { type ChosenRecord, OfflinePackPreparation } from '#client/crm/foundation/offline/OfflinePackPreparation.tsx'
import { OfflineRecord } from '#client/crm/foundation/offline/OfflineRecord.tsx'
import { useClearOffline } from '#client/crm/foundation/offline/useClearOffline.ts'
import { expectFileDialog } from '#client/crm/foundation/shared/followLeaving.ts'
import { isPassphrase, PASSPHRASE_LENGTHS } from '#client/crm/foundation/shared/sealedFile.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useLeaveQuestion } from '#client/ui/feedback/useLeaveQuestion.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { canEncrypt } from '#client/vault/shared/vaultCrypto.ts'

interface CrmOfflineRecordsProps {
  /** The server can be asked: people choose what they take along, and send what they have changed. */
  online?: boolean
}

/** What people take along of their records, in an encrypted file, to read and change it without a connection. */
export default function CrmOfflineRecords({ online = false }: CrmOfflineRecordsProps) {
  const t = useText()
  const { pack, problem } = useOfflineCopy()
  const edits = useSyncExternalStore(offlineEdits.subscribe, offlineEdits.getSnapshot)
  useLeaveQuestion(offlineEdits.areUnsaved())
  const [chosen, setChosen] = useState<ChosenRecord[]>([]) // whoever turned away has to prepare them again
  const packId = pack?.packId
  useEffect(() => {
    if (online && packId) void offlineCopy.checkAccess()
  }, [online, packId])

  return (
    <section className="flex flex-col gap-lg">
      <div className="flex flex-col gap-sm">
        <h2 className="type-h3">{t('Encrypted offline records')}</h2>
        <p className="text-muted">
          {t(
            'Selected record titles and customer names are available for four hours. Edit a title or draft a note, save the encrypted file, then review and sync after reconnecting. Access revoked while offline takes effect on reconnect; the saved copy remains readable until expiry.',
          )}
        </p>
      </div>
      <ErrorNotice error={problem} />
      {!canEncrypt() && <Notice>{t('This needs a secure connection')}</Notice>}
      {canEncrypt() &&
        (pack ? (
          <OpenPack online={online} />
        ) : (
          <>
            <ClosedPackNotice hasEdits={Object.keys(edits).length > 0} />
            {online && <OfflinePackPreparation chosen={chosen} onChoose={setChosen} />}
            <PackFile isApart={online} />
          </>
        ))}
    </section>
  )
}

/** Says why records that were open are gone, and that nothing typed is. */
function ClosedPackNotice({ hasEdits }: { hasEdits: boolean }) {
  const t = useText()
  const { hasClosed } = useOfflineCopy()
  if (!hasClosed && !hasEdits) return null
  return (
    <Notice>
      {hasClosed && <p>{t('The records have closed: you turned to another window, or their time was over.')}</p>}
      {hasEdits && (
        <p>
          {t(
            'What you have changed is kept until you close this page. It is there again when you open the same records.',
          )}
        </p>
      )}
    </Notice>
  )
}

function PackFile({ isApart }: { isApart: boolean }) {
  const t = useText()
  const input = useRef<HTMLInputElement>(null)
  const { passphrase, isBusy } = useOfflineCopy()
  return (
    <form
      className={`flex flex-col items-start gap-md ${isApart ? 'border-t border-grid pt-lg' : ''}`}
      onSubmit={event => {
        event.preventDefault()
        expectFileDialog()
        input.current?.click()
      }}
    >
      <Passphrase hint={t('You chose it when you saved the file.')} />
      <Button variant="outline" busy={isBusy} disabled={!isPassphrase(passphrase)}>
        {t('Open encrypted records')}
      </Button>
      <input
        ref={input}
        type="file"
        hidden
        aria-label={t('Open encrypted records')}
        accept="application/json,.json"
        disabled={isBusy || !isPassphrase(passphrase)}
        onChange={({ target }) => {
          const [file] = target.files ?? []
          target.value = '' // so that the same file can be chosen again
          if (file) void offlineCopy.openFile(file)
        }}
      />
    </form>
  )
}

function OpenPack({ online }: { online: boolean }) {
  const t = useText()
  const format = useCrmFormatters()
  const clear = useClearOffline()
  const { pack, passphrase, isBusy } = useOfflineCopy()
  if (!pack) return null
  return (
    <>
      <p>{t('Expires: {0}', format.instant(new Date(pack.expiresAt).toISOString()))}</p>
      <div>
        {pack.items.map(item => (
          <OfflineRecord key={item.id} item={item} packId={pack.packId} online={online} />
        ))}
      </div>
      <form
        className="flex flex-col items-start gap-md"
        onSubmit={event => {
          event.preventDefault()
          void offlineCopy.save()
        }}
      >
        <Passphrase hint={t('You open the file with it again. Nobody can recover it.')} />
        <div className="flex flex-wrap gap-sm">
          <Button busy={isBusy} disabled={!isPassphrase(passphrase)}>
            {t('Save encrypted records and edits')}
          </Button>
          <Button type="button" variant="ghost" onClick={() => void clear()}>
            {t('Clear unlocked copy')}
          </Button>
        </div>
      </form>
    </>
  )
}

function Passphrase({ hint }: { hint: string }) {
  const t = useText()
  const { passphrase } = useOfflineCopy()
  return (
    <FormField label={t('File passphrase, at least 16 characters')} hint={hint} className="w-full md:max-w-[344px]">
      <PasswordInput
        isForFile
        minLength={PASSPHRASE_LENGTHS.least}
        maxLength={PASSPHRASE_LENGTHS.most}
        value={passphrase}
        onChange={({ target }) => offlineCopy.type(target.value)}
      />
    </FormField>
  )
}
