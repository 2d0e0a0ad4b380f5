import { useState } from 'react'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { useText } from '#client/vault/door/copy.ts'
import { masterPasswordProblem } from '#client/vault/door/masterPassword.ts'
import { NewMasterPassword } from '#client/vault/door/NewMasterPassword.tsx'
import { VaultDoor } from '#client/vault/door/VaultDoor.tsx'
import { createVault } from '#client/vault/shared/vaultKeys.ts'
import { vaultState } from '#client/vault/shared/vaultState.ts'

/** The first screen of somebody who has no vault yet. */
export function SetUpVault() {
  const t = useText()
  const [value, setValue] = useState({ password: '', repeated: '' })
  const [problem, setProblem] = useState<string>()
  const [isBusy, setIsBusy] = useState(false)

  async function create() {
    const wrong = masterPasswordProblem(value.password, value.repeated)
    setProblem(wrong)
    if (wrong) return
    setIsBusy(true)
    try {
      await createVault(value.password)
      toast({ title: t('Your vault is ready') })
    } catch (error) {
      const reason = localizeUiError(error)
      // Another device was faster: its vault takes the place of this form.
      if (vaultState.getSnapshot().profile) toast({ variant: 'destructive', title: reason })
      setProblem(reason)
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
      </div>
      <Button busy={isBusy}>{t('Create vault')}</Button>
    </VaultDoor>
  )
}
