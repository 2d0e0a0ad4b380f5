import type { Configuration, CustomFetch } from 'openid-client'
import { z } from 'zod'
import { attemptSecrets } from '#server/core/accounts/attemptSecrets.ts'
import { findWorkspaceSignOn } from '#server/core/accounts/workspaceSignOn.ts'
import type { Queries } from '#server/core/database/database.ts'
import { publicFetch } from '#server/core/outside/publicFetch.ts'
import { openSecret } from '#server/core/outside/secrets.ts'
import type { Settings } from '#server/core/settings.ts'

export interface Provider {
  issuer: string
  clientId: string
  clientSecret: string
  /** Whom it may speak for: everybody of these domains, or one account that its workspace has made. */
  domains?: readonly string[]
  account?: { id: string; email: string; workspace: string }
}

const confirmed = z.object({
  sub: z.string(),
  email: z.string().toLowerCase(),
  email_verified: z.literal(true),
  name: z.string().default(''),
})
export const domainOf = (email: string) => email.split('@').at(-1)!

/**
 * The identity providers of companies, which say who their people are. What a workspace has typed in is asked through `ask`:
 * it leads nowhere inside our network, nor beside the server.
 */
export function openIdentityProviders(settings: Settings, ask: typeof publicFetch = publicFetch) {
  const { SIGN_ON: providers, ADDRESS } = settings
  const redirect_uri = `${ADDRESS}/api/auth/sso/callback`
  const known = new Map<Provider, Promise<Configuration>>()

  /** What a provider says of itself, which is asked once. */
  async function connect(provider: Provider) {
    const { allowInsecureRequests, customFetch, discovery } = await import('openid-client')
    const { issuer, clientId, clientSecret, account } = provider
    const isHere = ['localhost', '127.0.0.1'].includes(new URL(issuer).hostname)
    const options = {
      execute: isHere ? [allowInsecureRequests] : [], // one that runs beside the server needs no encryption
      timeout: 10,
      ...(account && { [customFetch]: ask as CustomFetch }),
    }
    const asked = known.get(provider) ?? discovery(new URL(issuer), clientId, clientSecret, undefined, options)
    if (account) return asked // it may be another one the next time
    known.set(provider, asked)
    return asked.catch((error: unknown) => {
      known.delete(provider)
      throw error
    })
  }

  return {
    async find(queries: Queries, email: string): Promise<Provider | undefined> {
      const ofCompany = providers.find(({ domains }) => domains.includes(domainOf(email)))
      if (ofCompany) return ofCompany
      const found = await findWorkspaceSignOn(queries, email)
      if (!found) return
      const { issuer, client_id: clientId, client_secret, account: id, workspace } = found
      return {
        issuer,
        clientId,
        clientSecret: await openSecret(settings, client_secret),
        account: { id, email, workspace },
      }
    },

    /** Where the person shows who they are. */
    async addressFor(provider: Provider, state: string, login_hint: string) {
      const { buildAuthorizationUrl, calculatePKCECodeChallenge } = await import('openid-client')
      const { verifier, nonce } = attemptSecrets(state)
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

    /** Whom the provider has sent back. It vouches only for addresses that it has verified, and that are its own. */
    async identify(provider: Provider, answer: { state: string } & Record<string, string | undefined>) {
      const { authorizationCodeGrant } = await import('openid-client')
      const { state } = answer
      const { verifier, nonce } = attemptSecrets(state)
      const address = new URL(redirect_uri)
      for (const [name, value] of Object.entries(answer)) if (value) address.searchParams.set(name, value)
      const checks = { pkceCodeVerifier: verifier, expectedNonce: nonce, expectedState: state, idTokenExpected: true }
      const claims = (await authorizationCodeGrant(await connect(provider), address, checks)).claims()!
      const { data: person } = confirmed.safeParse(claims)
      const { domains, account } = provider
      const isOwn = account ? person?.email === account.email : domains?.includes(domainOf(person?.email ?? ''))
      return person && isOwn ? { ...person, account: account?.id, workspace: account?.workspace } : undefined
    },
  }
}
