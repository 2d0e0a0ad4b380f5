import { AuthFrame } from '#client/account/sign-in/AuthFrame.tsx'
import type { SignIn } from '#client/account/sign-in/AuthScreen.tsx'
import { useText } from '#client/account/sign-in/copy.ts'
import { CodeForm } from '#client/account/step-up/CodeForm.tsx'
import { authService } from '#client/core/session/authService.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import type { CodeQuestion } from '#common/account/session.ts'

interface CodeViewProps {
  challenge: CodeQuestion
  signIn: SignIn
}

/** The second step: a code besides the password. */
export default function CodeView({ challenge, signIn }: CodeViewProps) {
  const { setPendingMfaChallenge } = useAuth()
  const t = useText()
  return (
    <AuthFrame
      view="verify"
      isAfter
      title={t('One more step')}
      description={t('We ask for a code, so that your password alone opens nothing.')}
      footer={
        <Button type="button" variant="link" onClick={() => setPendingMfaChallenge(null)}>
          {t('Back')}
        </Button>
      }
    >
      <CodeForm
        className="auth-form"
        challenge={challenge}
        onChange={next => setPendingMfaChallenge({ ...next, mfaRequired: true })}
        sendCode={authService.sendMfaCode}
        verify={(answer, showSuccess) => signIn(answer, showSuccess)}
      >
        {({ isSent, isBusy }) => (
          <Button size="lg" disabled={!isSent} busy={isBusy}>
            {t('Sign in')}
          </Button>
        )}
      </CodeForm>
    </AuthFrame>
  )
}
