import { useNavigate } from 'react-router'
import { Door } from '#client/account/Door.tsx'
import { useText } from '#client/account/pages/copy.ts'
import { useAuth } from '#client/core/session/useAuth.ts'

/** Takes up the invitation that came by mail. Whoever else was signed in here makes way for its receiver. */
export default function Invitation({ token }: { token: string }) {
  const { completeWorkspaceInvite } = useAuth()
  const navigate = useNavigate()
  const t = useText()
  return (
    <Door
      title={t('Join your team')}
      description={t('Choose a password, or enter yours if you have an account here.')}
      passwordHint={t('At least 8 characters: small and capital letters, a number and a special character.')}
      action={t('Join')}
      busyAction={t('Signing in…')}
      enter={async ({ password }) => {
        await completeWorkspaceInvite({ invite_token: token, password })
        await navigate('/', { replace: true })
      }}
    />
  )
}
