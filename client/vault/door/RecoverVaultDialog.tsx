/*
 * Walks somebody through recovery in four steps: the key, the request for approval, the wait, and
 * the new password. `step` decides which form is drawn, and the functions in `vaultKeys.ts` do the
 * work between the steps. What the server says about the request passes through `takeUp`, which
 * stores it and picks the next step. While waiting, both a timer and the button ask for the
 * status, but only the button reports why it does not go on. Closing the dialog forgets the
 * recovery that was begun.
 */
import { useEffect, useState } from 'react'
import { toast } from '#client/ui/feedback/toast.ts'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { textIn, useText } from '#client/vault/door/copy.ts'
import { masterPasswordProblem, type TypedTwice } from '#client/vault/door/masterPassword.ts'
import { NewMasterPassword } from '#client/vault/door/NewMasterPassword.tsx'
import { vaultApi } from '#client/vault/shared/vaultApi.ts'
import {
  completeVaultRecovery,
  forgetRecovery,
  requestVaultRecovery,
  verifyRecoveryKey,
} from '#client/vault/shared/vaultKeys.ts'
import type { VaultRecoveryRequest } from '#common/vault/vault.ts'

/**
 * Milliseconds between two looks at the status while the dialog waits, so an approval is noticed
 * some five seconds later at most, plus the time of the answer.
 */
const LOOK_MS = 5000

/** Why a recovery that nobody has approved does not go on. */
function vaultRecoveryStatusMessage(status: VaultRecoveryRequest['status'] | undefined) {
  // `look` needs this message after an `await`, outside rendering, where the hook `useText` may
  // not run.
  const t = textIn()
  switch (status) {
    case 'CANCELLED':
      return t('The recovery request was cancelled.')
    case 'EXPIRED':
      return t('The recovery request expired.')
    case 'COMPLETED':
      return t('The recovery request was already completed.')
    // There was no request in the answer, so `latest?.status` came out undefined.
    case undefined:
      return t('The recovery request is unavailable.')
    default:
      return t('The recovery request cannot continue.')
  }
}

/** Leads from a recovery key, by way of an administrator's approval, to a new master password. */
export function RecoverVaultDialog({ onClose }: { onClose: () => void }) {
  const t = useText()
  const [step, setStep] = useState<'key' | 'approval' | 'waiting' | 'reset'>('key')
  const [typed, setTyped] = useState('')
  // Set by `takeUp` together with the step, so it is there whenever 'reset' is drawn. The
  // `request!` below relies on that.
  const [request, setRequest] = useState<VaultRecoveryRequest>()
  const [value, setValue] = useState({ password: '', repeated: '' })
  const [problem, setProblem] = useState<Partial<TypedTwice>>()

  const common = {
    title: t('Recover your vault'),
    // Forgets first, then closes, whichever step the person leaves from.
    onClose: () => {
      forgetRecovery()
      onClose()
    },
  }
  /** Each step but the last leaves the dialog open. */
  const then = (work: () => Promise<unknown>) => async () => {
    // If this rejects, the `false` below is not reached and the error goes on to `FormDialog`,
    // with the step unchanged.
    await work()
    return false
  }

  const takeUp = (request: VaultRecoveryRequest) => {
    setRequest(request)
    // A request that is approved already skips the wait: 'APPROVED' leads straight to 'reset', any
    // other status to 'waiting'.
    setStep(request.status === 'APPROVED' ? 'reset' : 'waiting')
  }
  async function look() {
    const latest = await vaultApi.getRecoveryStatus()
    if (latest?.status === 'APPROVED') return takeUp(latest)
    // Cancelled, expired, completed or absent requests stop here, so that the line below speaks
    // only of one still pending. Both are thrown because the person pressed a button and is owed a
    // reason.
    if (latest?.status !== 'PENDING') throw new Error(vaultRecoveryStatusMessage(latest?.status))
    throw new Error(t('Nobody has approved yet.'))
  }
  useEffect(() => {
    // The other steps set no timer. When `takeUp` moves on to 'reset', the effect is cleaned up
    // and the asking ends.
    if (step !== 'waiting') return
    const timer = setInterval(
      () =>
        vaultApi.getRecoveryStatus().then(
          latest => latest?.status === 'APPROVED' && takeUp(latest),
          () => {}, // the button says why
        ),
      LOOK_MS,
    )
    return () => clearInterval(timer)
  }, [step])

  // `key={step}` gives each step a `FormDialog` of its own, so no error or busy state of one is
  // carried into the next. A key of nothing but blanks keeps the button off; otherwise the text
  // goes to `verifyRecoveryKey` just as typed.
  if (step === 'key')
    return (
      <FormDialog
        key={step}
        {...common}
        description={t('Type or paste the recovery key that you saved when you set up the vault.')}
        saveLabel={t('Next')}
        canSave={!!typed.trim()}
        save={then(() => verifyRecoveryKey(typed).then(() => setStep('approval')))}
      >
        <FormField label={t('Recovery key')}>
          <Textarea
            dir="ltr"
            rows={3}
            autoComplete="off"
            autoCapitalize="characters"
            spellCheck={false}
            value={typed}
            onChange={event => setTyped(event.target.value)}
          />
        </FormField>
      </FormDialog>
    )
  if (step === 'approval')
    return (
      <FormDialog
        key={step}
        {...common}
        description={t(
          'Your recovery key is right. Now an administrator of your workspace has to approve. They can not open anything by that.',
        )}
        saveLabel={t('Ask for approval')}
        save={then(() => requestVaultRecovery().then(takeUp))}
      >
        {null}
      </FormDialog>
    )
  if (step === 'waiting')
    return (
      <FormDialog
        key={step}
        {...common}
        description={t(
          'The administrators know that you wait for them. They approve in the list of people, in the menu beside your name. If you are the only one, you can do so yourself.',
        )}
        saveLabel={t('Look again')}
        save={then(look)}
        closeLabel={t('Close')}
      >
        <p>{t('You can close this page meanwhile. Come back with your recovery key.')}</p>
      </FormDialog>
    )
  return (
    <FormDialog
      key={step}
      {...common}
      description={t('Choose a new master password. Everything in your vault stays readable.')}
      saveLabel={t('Restore vault')}
      save={() => {
        const wrong = masterPasswordProblem(value)
        // Set even when nothing is wrong, which clears the messages of the try before.
        setProblem(wrong)
        if (wrong) return false
        return completeVaultRecovery(request!.id, value.password).then(() => {
          toast({ title: t('Vault restored without data loss') })
          return false // the open vault takes the place of all this
        })
      }}
    >
      <NewMasterPassword label={t('New master password')} value={value} onChange={setValue} problem={problem} />
    </FormDialog>
  )
}
