import { Navigate } from 'react-router'
import { Door } from '#client/account/Door.tsx'
import { useText } from '#client/account/pages/copy.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'

export default function SignIn() {
  const { user, login } = useAuth()
  const t = useText()
  if (user) return <Navigate to="/" replace />
  return (
    <Door
      title={t('Welcome back')}
      description={t('Sign in and carry on where you left off.')}
      action={t('Sign in')}
      busyAction={t('Signing in…')}
      enter={login}
    >
      <FormField label={t('Email')}>
        <Input type="email" name="username" autoComplete="username" required />
      </FormField>
    </Door>
  )
}
