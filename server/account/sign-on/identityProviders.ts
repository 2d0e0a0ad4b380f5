import {
  allowInsecureRequests,
  authorizationCodeGrant,
  buildAuthorizationUrl,
  calculatePKCECodeChallenge,
  type Configuration,
  discovery,
} from 'openid-client'
import { z } from 'zod'
import { hashToken } from '#server/core/accounts/links.ts'
import type { Settings } from '#server/core/settings.ts'

type Provider = Settings['SIGN_ON'][number]

/** What only this attempt knows. It follows from the token that the browser holds, so that nothing of it is stored. */
const secretsOf = (state: string) => ({ verifier: hashToken(`verifier ${state}`), nonce: hashToken(`nonce ${state}`) })

const confirmed = z.object({
  email: z.string().toLowerCase(),
  email_verified: z.literal(true),
  name: z.string().default(''),
})
const domainOf = (email: string) => email.split('@').at(-1)!

/** The identity providers of companies, which say who their people are. */
export function openIdentityProviders({ SIGN_ON: providers, ADDRESS }: Settings) {
  const redirect_uri = `${ADDRESS}/api/auth/sso/callback`
  const known = new Map<Provider, Promise<Configuration>>()

  /** What a provider says of itself, which is asked once. */
  async function connect(provider: Provider) {
    const { issuer, clientId, clientSecret } = provider
    const isHere = ['localhost', '127.0.0.1'].includes(new URL(issuer).hostname)
    const asked =
      known.get(provider) ??
      discovery(new URL(issuer), clientId, clientSecret, undefined, {
        execute: isHere ? [allowInsecureRequests] : [], // one that runs beside the server needs no encryption
        timeout: 10,
      })
    known.set(provider, asked)
    return asked.catch((error: unknown) => {
      known.delete(provider)
      throw error
    })
  }

  return {
    find: (email: string) => providers.find(({ domains }) => domains.includes(domainOf(email))),

    /** Where the person shows who they are. */
    async addressFor(provider: Provider, state: string, login_hint: string) {
      const { verifier, nonce } = secretsOf(state)
      return buildAuthorizationUrl(await connect(provider), {
        redirect_uri,
        scope: 'openid email profile',
        state,
        nonce,
        login_hint,
        code_challenge: await calculatePKCECodeChallenge(verifier),
        code_challenge_method: 'S256',
      }).href
    },

    /** Whom the provider has sent back. It vouches only for addresses that it has verified, of its own domains. */
    async identify(provider: Provider, answer: { state: string } & Record<string, string | undefined>) {
      const { state } = answer
      const { verifier, nonce } = secretsOf(state)
      const address = new URL(redirect_uri)
      for (const [name, value] of Object.entries(answer)) if (value) address.searchParams.set(name, value)
      const checks = { pkceCodeVerifier: verifier, expectedNonce: nonce, expectedState: state, idTokenExpected: true }
      const claims = (await authorizationCodeGrant(await connect(provider), address, checks)).claims()!
      const { data: person } = confirmed.safeParse(claims)
      return person && provider.domains.includes(domainOf(person.email)) ? person : undefined
    },
  }
}
