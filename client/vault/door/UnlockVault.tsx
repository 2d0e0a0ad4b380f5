/*
 * Takes the master password and tries it with `unlockVault`. A failure comes back as a message at
 * the field, and the text stays there to be corrected. Somebody who has forgotten the password
 * opens `RecoverVaultDialog` from here, which runs on its own beside the door.
 */
import { useState } from 'react'
import { PasswordInput } from '#client/account/shared/password/PasswordInput.tsx'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { useText } from '#client/vault/door/copy.ts'
import { RecoverVaultDialog } from '#client/vault/door/RecoverVaultDialog.tsx'
import { VaultDoor } from '#client/vault/door/VaultDoor.tsx'
import { unlockVault } from '#client/vault/shared/vaultKeys.ts'

/** Asks for the master password, and helps whoever has forgotten it. */
export function UnlockVault() {
  const t = useText()
  const [password, setPassword] = useState('')
  const [problem, setProblem] = useState<string>()
  const [isBusy, setIsBusy] = useState(false)
  const [isRecovering, setIsRecovering] = useState(false)

  async function unlock() {
    // An empty field is passed over without a message. Blanks are not trimmed, since they may
    // belong to the password.
    if (!password) return
    setProblem(undefined)
    setIsBusy(true)
    // The rejection becomes the field's message, so `isBusy` is taken back whether or not the
    // vault opened.
    await unlockVault(password).catch(error => setProblem(localizeUiError(error)))
    setIsBusy(false)
  }

  // The dialog stands beside the door, not within it, because React passes a submit up through the
  // component tree, and the door's `onSubmit` would hear it. It is mounted only while
  // `isRecovering` holds, so each opening starts again at the first step.
  return (
    <>
      <VaultDoor
        title={t('Your vault is locked')}
        lines={[t('Only your master password opens it.'), t('Nobody else can, not even Ririda.')]}
        isBusy={isBusy}
        onSubmit={() => void unlock()}
      >
        <div className="vault-fields">
          <FormField label={t('Master password')} error={problem}>
            <PasswordInput
              // oxlint-disable-next-line jsx-a11y/no-autofocus -- there is nothing else to do here
              autoFocus
              autoComplete="off"
              value={password}
              onChange={event => setPassword(event.target.value)}
            />
          </FormField>
        </div>
        <Button busy={isBusy}>{t('Unlock')}</Button>
        <Button type="button" variant="link" onClick={() => setIsRecovering(true)}>
          {t('I forgot my master password')}
        </Button>
      </VaultDoor>
      {isRecovering && <RecoverVaultDialog onClose={() => setIsRecovering(false)} />}
    </>
  )
}
