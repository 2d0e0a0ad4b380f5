import { useEffect } from 'react'
import AuthScreen from '#client/account/sign-in/AuthScreen.tsx'
import { useText } from '#client/account/sign-in/copy.ts'
import { signInTransferUrl } from '#client/core/navigation/signInTransfer.ts'
import { challengeOf, newSecret } from '#client/core/session/proofKey.ts'
import { keepTransferSecret } from '#client/core/session/transferSecret.ts'
import { PageLoader } from '#client/ui/loaders/PageLoader.tsx'

async function leaveFor(address: string) {
  const secret = newSecret()
  keepTransferSecret(secret)
  const url = new URL(address)
  url.searchParams.set('code_challenge', await challengeOf(secret))
  window.location.replace(url.href)
}

/** Stands at the hosts of single apps while nobody is signed in there: the session comes from the central sign-in. */
export default function SignInTransfer() {
  const t = useText()
  const address = signInTransferUrl()
  useEffect(() => {
    if (address) void leaveFor(address)
  }, [address])
  return address ? <PageLoader page message={t('Signing you in')} /> : <AuthScreen />
}
