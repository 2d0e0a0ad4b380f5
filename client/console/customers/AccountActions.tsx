import { useState } from 'react'
import { useText } from '#client/console/customers/copy.ts'
import { platformAdmin } from '#client/console/data.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import type { AccountSummary } from '#common/console/functions.ts'

interface AccountActionsProps {
  account: Pick<AccountSummary, 'id' | 'email' | 'name' | 'status'>
}

/** Sends somebody a link to a new password, or closes their account and opens it again. */
export function AccountActions({ account: { id, email, name, status } }: AccountActionsProps) {
  const t = useText()
  const { confirm } = useAppDialogs()
  const [busy, setBusy] = useState<'recovery' | 'status'>()
  const isActive = status === 'ACTIVE'
  const person = name || email

  async function run(
    what: 'recovery' | 'status',
    isSure: Promise<boolean>,
    work: () => Promise<unknown>,
    done?: string,
  ) {
    if (!(await isSure) || busy) return
    setBusy(what)
    await attempt(work, { done, failed: t('The account of {0} stays as it was', person) })
    setBusy(undefined)
  }
  const sendRecovery = () =>
    run(
      'recovery',
      confirm({
        title: t('Send {0} a link to a new password?', person),
        description: t('It goes to {0}. The old password works until they have chosen another one.', email),
        confirmLabel: t('Send the link'),
      }),
      () => platformAdmin.resetUserPassword({ id }),
      t('The link is on its way to {0}', email),
    )
  const changeStatus = () =>
    run(
      'status',
      confirm({
        title: isActive ? t('Disable the account of {0}?', person) : t('Enable the account of {0}?', person),
        description: isActive
          ? t('They are signed out everywhere at once, and cannot sign in until you enable it again.')
          : t('They can sign in again.'),
        confirmLabel: isActive ? t('Disable') : t('Enable'),
        tone: isActive ? 'danger' : 'default',
      }),
      () => platformAdmin.updateUserStatus({ id, status: isActive ? 'DISABLED' : 'ACTIVE' }),
    )

  return (
    <span className="flex flex-wrap gap-xs">
      <Button
        variant="ghost"
        size="sm"
        className="max-md:min-h-touch"
        busy={busy === 'recovery'}
        onClick={() => void sendRecovery()}
      >
        {t('Reset password')}
      </Button>
      <Button
        variant="ghost"
        size="sm"
        className="max-md:min-h-touch"
        busy={busy === 'status'}
        onClick={() => void changeStatus()}
      >
        {isActive ? t('Disable') : t('Enable')}
      </Button>
    </span>
  )
}
