/*
 * Lets somebody choose a master password and makes their vault with it. The form is a `VaultDoor`
 * around `NewMasterPassword`, whose pair of texts lives here. `create` checks the pair first and
 * calls `createVault` only when nothing is wrong.
 */
import { useState } from 'react'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { useText } from '#client/vault/door/copy.ts'
import { masterPasswordProblem, type TypedTwice } from '#client/vault/door/masterPassword.ts'
import { NewMasterPassword } from '#client/vault/door/NewMasterPassword.tsx'
import { VaultDoor } from '#client/vault/door/VaultDoor.tsx'
import { createVault } from '#client/vault/shared/vaultKeys.ts'
import { vaultState } from '#client/vault/shared/vaultState.ts'

/** The first screen of somebody who has no vault yet. */
export function SetUpVault() {
  const t = useText()
  const [value, setValue] = useState({ password: '', repeated: '' })
  const [problem, setProblem] = useState<Partial<TypedTwice>>()
  const [failure, setFailure] = useState('')
  const [isBusy, setIsBusy] = useState(false)

  async function create() {
    // Checked before anything is sent: messages about the fields go to `problem`, while `failure`
    // is for what `createVault` reports.
    const wrong = masterPasswordProblem(value)
    setProblem(wrong)
    setFailure('')
    if (wrong) return
    setIsBusy(true)
    try {
      await createVault(value.password)
      // `isBusy` stays true after success, so the form cannot be sent a second time while it is
      // still on the screen.
      toast({ title: t('Your vault is ready') })
    } catch (error) {
      const reason = localizeUiError(error)
      // Another device was faster: its vault takes the place of this form.
      if (vaultState.getSnapshot().profile) toast({ variant: 'destructive', title: reason })
      // The notice in the form serves when the form stays. If a profile has turned up, the toast
      // above carries the same reason, since this notice would vanish with the form.
      setFailure(reason)
      setIsBusy(false)
    }
  }

  return (
    <VaultDoor
      title={t('Set up your vault')}
      lines={[
        t('Passwords, cards and notes lie here encrypted.'),
        t('Nobody can open it without your master password, not even Ririda.'),
      ]}
      isBusy={isBusy}
      onSubmit={() => void create()}
    >
      <div className="vault-fields">
        <NewMasterPassword label={t('Master password')} value={value} onChange={setValue} problem={problem} />
        {failure && <Notice tone="danger">{failure}</Notice>}
      </div>
      <Button busy={isBusy}>{t('Create vault')}</Button>
    </VaultDoor>
  )
}
