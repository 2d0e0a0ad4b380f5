import { type ReactNode, useState } from 'react'
import { PasswordStrengthShield } from '#client/account/password/PasswordStrengthShield.tsx'
import { PasswordInput } from '#client/account/shared/password/PasswordInput.tsx'
import { PasswordStrengthChecklist } from '#client/account/shared/password/PasswordStrengthChecklist.tsx'
import { useText } from '#client/account/sign-in/copy.ts'
import { type ReadField, useSubmission } from '#client/account/sign-in/useSubmission.ts'
import { requestErrorText } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { passwordMeetsPolicy } from '#common/account/passwordPolicy.ts'

interface NewPasswordFormProps {
  action: string
  save: (password: string, read: ReadField) => Promise<unknown>
  /** Fields before the password. */
  children?: ReactNode
}

/** Has somebody choose a password, and type it twice. */
export function NewPasswordForm({ action, save, children }: NewPasswordFormProps) {
  const t = useText()
  const { language } = useLanguage()
  const [password, setPassword] = useState('')
  const [repeated, setRepeated] = useState('')
  const { submit, isBusy, problem } = useSubmission(async read => {
    if (!passwordMeetsPolicy(password)) throw new Error(t('The password does not keep all the rules below.'))
    if (password !== repeated) throw new Error(t('The two passwords differ.'))
    await save(password, read)
  })
  return (
    <form noValidate onSubmit={submit} className="auth-form">
      {!!problem && <Notice tone="danger">{requestErrorText(problem, language, t('This did not work.'))}</Notice>}
      {children}
      <FormField label={t('New password')}>
        <PasswordInput
          value={password}
          onChange={event => setPassword(event.target.value)}
          autoComplete="new-password"
        />
      </FormField>
      <FormField label={t('Repeat the password')}>
        <PasswordInput
          value={repeated}
          onChange={event => setRepeated(event.target.value)}
          autoComplete="new-password"
        />
      </FormField>
      <div className="flex items-start gap-md">
        <PasswordStrengthShield password={password} />
        <PasswordStrengthChecklist password={password} confirmPassword={repeated} includeMatch className="flex-1" />
      </div>
      <Button size="lg" busy={isBusy}>
        {action}
      </Button>
    </form>
  )
}
