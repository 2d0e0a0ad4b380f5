import { useLocation } from 'react-router'
import type { OpenInvitation } from '#client/account/sign-in/AuthScreen.tsx'
import { useText } from '#client/account/sign-in/copy.ts'
import { MailLinkForm } from '#client/account/sign-in/MailLinkForm.tsx'
import { authService } from '#client/core/session/authService.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'

interface EmailSignupFormProps {
  invitation?: OpenInvitation
  /** Why the link that somebody had did not work. */
  deadLink?: unknown
  onBack: () => void
}

/** Mails somebody a link by which they make an account. */
export default function EmailSignupForm({ invitation, ...props }: EmailSignupFormProps) {
  const t = useText()
  const { language } = useLanguage()
  const contact = new URLSearchParams(useLocation().search).get('contact') ?? undefined
  return (
    <MailLinkForm
      view="sign-up"
      title={t('Set up an account')}
      description={t('We mail you a link. With it you choose a password.')}
      email={invitation?.askForAccount && invitation.recipientEmail}
      send={email =>
        invitation?.askForAccount?.() ??
        authService.requestEmailSignup({ email, language, contact, invite_token: invitation?.token })
      }
      sentText={t('Look into your mail: the link is on its way.')}
      problemText={() => t('The setup email could not be sent. Please try again later.')}
      {...props}
    />
  )
}
