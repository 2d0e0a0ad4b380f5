import { type SubmitEvent, useState } from 'react'
import { useText } from '#client/account/profile/copy.ts'
import { createPasswordChange } from '#client/account/shared/password/createPasswordChange.ts'
import { PasswordInput } from '#client/account/shared/password/PasswordInput.tsx'
import { PasswordStrengthChecklist } from '#client/account/shared/password/PasswordStrengthChecklist.tsx'
import { isCancelled } from '#client/account/step-up/repeatAfterStepUp.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { requestErrorText } from '#client/core/text/localizeUiError.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { RiridaLock } from '#client/ui/icons/RiridaLock.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { SettingsPanel } from '#client/ui/settings/SettingsPanel.tsx'
import { passwordMeetsPolicy } from '#common/account/passwordPolicy.ts'

const empty = { current: '', next: '', repeated: '' }

interface PasswordSettingsProps {
  /** False for somebody who signs in through their company, and sets their first one here. */
  hasPassword?: boolean
  onChanged?: () => unknown
}

/** A panel in which the person takes another password. Their other sessions end. */
export function PasswordSettings({ hasPassword = true, onChanged }: PasswordSettingsProps) {
  const t = useText()
  const { user } = useAuth()
  const [changePassword] = useState(() => createPasswordChange())
  const [typed, setTyped] = useState(empty)
  const [isBusy, setIsBusy] = useState(false)
  const [problem, setProblem] = useState('')
  const { current, next, repeated } = typed
  const isValid = (!!current || !hasPassword) && passwordMeetsPolicy(next) && next === repeated && next !== current

  async function change(event: SubmitEvent) {
    event.preventDefault()
    if (!isValid || isBusy) return
    setIsBusy(true)
    setProblem('')
    try {
      await changePassword(current, next)
      setTyped(empty)
      void onChanged?.()
      toast({ title: t('Password changed'), description: t('Your other devices have been signed out.') })
    } catch (error) {
      if (!isCancelled(error)) setProblem(requestErrorText(error, undefined, t('Your password could not be changed.')))
    } finally {
      setIsBusy(false)
    }
  }

  const field = (name: keyof typeof empty) => ({
    value: typed[name],
    autoComplete: name === 'current' ? 'current-password' : 'new-password',
    onChange: (event: { target: { value: string } }) => setTyped({ ...typed, [name]: event.target.value }),
  })
  return (
    <SettingsPanel icon={RiridaLock} title={t('Password')}>
      <form onSubmit={event => void change(event)} className="grid gap-lg md:grid-cols-2">
        {/* Password managers want to know whose it is. */}
        <input type="text" autoComplete="username" value={user?.email ?? ''} readOnly hidden />
        {hasPassword && (
          <FormField label={t('Current password')} className="md:col-span-2">
            <PasswordInput {...field('current')} />
          </FormField>
        )}
        <FormField label={t('New password')}>
          <PasswordInput {...field('next')} />
        </FormField>
        <FormField label={t('Repeat new password')}>
          <PasswordInput {...field('repeated')} />
        </FormField>
        {next && (
          <PasswordStrengthChecklist
            password={next}
            confirmPassword={repeated}
            currentPassword={current}
            includeMatch
            includeDifferent={hasPassword}
            className="md:col-span-2"
          />
        )}
        {problem && (
          <Notice tone="danger" className="md:col-span-2">
            {problem}
          </Notice>
        )}
        <div className="md:col-span-2">
          <Button disabled={!isValid} busy={isBusy}>
            {t('Change password')}
          </Button>
        </div>
      </form>
    </SettingsPanel>
  )
}
