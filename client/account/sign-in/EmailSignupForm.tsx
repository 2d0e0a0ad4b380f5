import { useLocation } from 'react-router'
import { AuthFrame } from '#client/account/sign-in/AuthFrame.tsx'
import type { OpenInvitation } from '#client/account/sign-in/AuthScreen.tsx'
import { useText } from '#client/account/sign-in/copy.ts'
import { EmailField } from '#client/account/sign-in/EmailField.tsx'
import { useSubmission } from '#client/account/sign-in/useSubmission.ts'
import { DeliveryAnimation } from '#client/account/step-up/DeliveryAnimation.tsx'
import { authService } from '#client/core/session/authService.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'

interface EmailSignupFormProps {
  invitation?: OpenInvitation
  /** Why the link that somebody had did not work. */
  deadLink?: unknown
  onBack: () => void
}

/** Mails somebody a link by which they make an account. */
export default function EmailSignupForm({ invitation, deadLink, onBack }: EmailSignupFormProps) {
  const t = useText()
  const { language } = useLanguage()
  const contact = new URLSearchParams(useLocation().search).get('contact') ?? undefined
  const { submit, isBusy, isDone, problem } = useSubmission(read =>
    authService.requestEmailSignup({
      email: read('email'),
      language,
      contact,
      invite_token: invitation?.token,
    }),
  )
  return (
    <AuthFrame
      view="sign-up"
      isAfter
      title={t('Set up an account')}
      description={t('We mail you a link. With it you choose a password.')}
      footer={
        <Button type="button" variant="link" onClick={onBack}>
          {t('Back')}
        </Button>
      }
    >
      {isDone ? (
        <output className="mt-xl flex items-center gap-md">
          <DeliveryAnimation state="sent" />
          {t('Look into your mail: the link is on its way.')}
        </output>
      ) : (
        <form onSubmit={submit} className="auth-form">
          {!!problem && (
            <Notice tone="danger">{t('The setup email could not be sent. Please try again later.')}</Notice>
          )}
          {!!deadLink && !problem && <Notice>{localizeUiError(deadLink)}</Notice>}
          <EmailField name="email" required />
          <Button size="lg" busy={isBusy}>
            {t('Send the link')}
          </Button>
        </form>
      )}
    </AuthFrame>
  )
}
