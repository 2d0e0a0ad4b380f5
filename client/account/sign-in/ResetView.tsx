import { AuthFrame } from '#client/account/sign-in/AuthFrame.tsx'
import { useText } from '#client/account/sign-in/copy.ts'
import { NewPasswordForm } from '#client/account/sign-in/NewPasswordForm.tsx'
import { authService } from '#client/core/session/authService.ts'

/** Sets a new password for whoever has opened the link that they asked for. */
export default function ResetView({ token, onDone }: { token: string; onDone: () => Promise<void> }) {
  const t = useText()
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
          await authService.completePasswordReset({ token, new_password })
          await onDone()
        }}
      />
    </AuthFrame>
  )
}
