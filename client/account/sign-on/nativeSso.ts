import { requireShellPlugin } from '#client/core/native/shell.ts'
import { isOneTimeToken } from '#client/core/navigation/linkPatterns.ts'
import { authService } from '#client/core/session/authService.ts'
import { challengeOf, newSecret } from '#client/core/session/proofKey.ts'

/** What the sign-on hands back, if it belongs to this attempt. */
export function nativeSsoCallback(address: string, state: string) {
  const back = URL.canParse(address) ? new URL(address) : undefined
  const isOurs =
    back?.protocol === 'ririda:' &&
    back.host === 'app' && // also without a port
    back.pathname === '/auth/callback' &&
    !back.username &&
    !back.password &&
    back.searchParams.get('state') === state
  if (!isOurs) throw new Error('Invalid sign-in return.')
  const value = new URLSearchParams(back.hash.slice(1)).get('ririda_sso') ?? ''
  if (!isOneTimeToken(value)) throw new Error('Sign-in did not return a valid session.')
  return value
}

/** Signs in with a company on a phone. What the phone's system hands back is worth nothing without the verifier. */
export async function nativeCompanySso(identifier: string, language: string) {
  const [verifier, state] = [newSecret(), newSecret()]
  const { authorizationUrl: url } = await authService.startSso({
    identifier,
    language,
    return_url: `ririda://app/auth/callback?state=${state}`,
    native_code_challenge: await challengeOf(verifier),
  })
  if (!url) throw new Error('Invalid sign-in return.')
  const back = await requireShellPlugin('RiridaAuthentication').authenticate({ url })
  return authService.exchangeHandoff(nativeSsoCallback(back.url, state), verifier)
}
