import { useEffect, useState } from 'react'
import { AuthFrame } from '#client/account/sign-in/AuthFrame.tsx'
import { useText } from '#client/account/sign-in/copy.ts'
import { MailLinkForm } from '#client/account/sign-in/MailLinkForm.tsx'
import { NewPasswordForm } from '#client/account/sign-in/NewPasswordForm.tsx'
import { isRefusedAccess } from '#client/core/http/requestErrors.ts'
import { authService } from '#client/core/session/authService.ts'
import { requestErrorText } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'

interface ResetViewProps {
  token: string
  onDone: () => Promise<void>
  onBack: () => void
}

/** Sets a new password for whoever has opened the link that they asked for. If it works no more, they get another one. */
export default function ResetView({ token, onDone, onBack }: ResetViewProps) {
  const t = useText()
  const { language } = useLanguage()
  const [deadLink, setDeadLink] = useState<unknown>()
  const noteRefusal = (problem: unknown) => isRefusedAccess(problem) && setDeadLink(problem)
  useEffect(() => {
    // Without a connection the password says so when it is sent.
    authService.checkPasswordReset(token).catch(noteRefusal)
  }, [token])

  if (deadLink)
    return (
      <MailLinkForm
        view="reset-link"
        title={t('Set a new password')}
        description={t('We mail you a link with which you set a new password.')}
        deadLink={deadLink}
        send={identifier => authService.requestPasswordReset({ identifier, language })}
        sentText={t('If there is an account with this address, the link is in its mail.')}
        problemText={problem => requestErrorText(problem, language, t('This did not work.'))}
        onBack={onBack}
      />
    )
  return (
    <AuthFrame
      view="reset"
      isAfter
      title={t('Set a new password')}
      description={t('You sign in with it on all your devices.')}
    >
      <NewPasswordForm
        action={t('Save the password')}
        save={async new_password => {
          try {
            await authService.completePasswordReset({ token, new_password })
          } catch (problem) {
            noteRefusal(problem)
            throw problem
          }
          await onDone()
        }}
      />
    </AuthFrame>
  )
}
