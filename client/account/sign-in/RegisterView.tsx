import { useEffect, useEffectEvent, useState } from 'react'
import { AuthFrame } from '#client/account/sign-in/AuthFrame.tsx'
import type { OpenInvitation } from '#client/account/sign-in/AuthScreen.tsx'
import { useText } from '#client/account/sign-in/copy.ts'
import { EmailField } from '#client/account/sign-in/EmailField.tsx'
import { NewPasswordForm } from '#client/account/sign-in/NewPasswordForm.tsx'
import { isRefusedAccess } from '#client/core/http/requestErrors.ts'
import { authService } from '#client/core/session/authService.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'

interface RegisterViewProps {
  /** From the link that somebody has asked for. */
  signUpToken: string
  invitation?: OpenInvitation
  notice?: string
  leave: () => Promise<void>
  /** The link makes no account any more. */
  onDeadLink: (problem: unknown) => Promise<void>
}

/** Makes an account for somebody whose address is known by the link that they opened. */
export default function RegisterView({ signUpToken, invitation, notice, leave, onDeadLink }: RegisterViewProps) {
  const { completeWorkspaceInvite } = useAuth()
  const t = useText()
  const [signUpEmail, setSignUpEmail] = useState('')
  const [trouble, setTrouble] = useState<unknown>()
  const explain = useEffectEvent((problem: unknown) =>
    isRefusedAccess(problem) ? void onDeadLink(problem) : setTrouble(problem),
  )
  useEffect(() => {
    if (signUpToken) authService.previewEmailSignup(signUpToken).then(({ email }) => setSignUpEmail(email), explain)
  }, [signUpToken])

  return (
    <AuthFrame
      view="create"
      isAfter
      title={invitation ? t('Join {0}', invitation.workspace.name) : t('Set up your account')}
      description={t('Choose a password, and you are in.')}
    >
      <NewPasswordForm
        action={invitation ? t('Join') : t('Create account')}
        save={async (password, read) => {
          const full_name = read('name') || undefined
          const link = signUpToken ? { email_signup_token: signUpToken } : { invite_token: invitation?.token }
          await completeWorkspaceInvite({ ...link, password, full_name })
          await leave()
        }}
      >
        {(notice || !!trouble) && <Notice>{localizeUiError(trouble) || notice}</Notice>}
        <EmailField value={signUpEmail || (invitation?.recipientEmail ?? '')} readOnly />
        <FormField label={t('Full name')}>
          <Input name="name" autoComplete="name" maxLength={200} />
        </FormField>
      </NewPasswordForm>
    </AuthFrame>
  )
}
