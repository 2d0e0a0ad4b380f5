import type { Configuration } from 'openid-client'
import { attemptSecrets } from '#server/core/accounts/attemptSecrets.ts'
import { makeLink, takeLink } from '#server/core/accounts/links.ts'
import type { Queries } from '#server/core/database/database.ts'
import { linkExpired, providerRefused, Refusal } from '#server/core/errors.ts'
import { report } from '#server/core/report.ts'
import type { ProviderClient, Settings } from '#server/core/settings.ts'

export type SignOnProvider = ProviderClient['provider']

const issuers: Record<SignOnProvider, string> = {
  google: 'https://accounts.google.com',
  outlook: 'https://login.microsoftonline.com/common/v2.0',
}
/** What makes each of them let us in again without the person. */
const lasting = {
  google: { access_type: 'offline', prompt: 'consent select_account' },
  outlook: { prompt: 'select_account' },
}
const MINUTES = 15

export interface Attempt {
  account: string
  provider: SignOnProvider
  /** What the page has to know when they come back. */
  about?: string
}

/** What the person reads who waits for it. */
function refuse(error: unknown): never {
  if (error instanceof Refusal) throw error
  report('A provider has not let somebody in:', error)
  throw providerRefused()
}

const known = new Map<string, Promise<Configuration>>()

/** What a provider says of itself, which is asked once. */
async function connect({ provider, clientId, clientSecret, issuer = issuers[provider] }: ProviderClient) {
  const { allowInsecureRequests, discovery } = await import('openid-client')
  const key = `${issuer} ${clientId}`
  const isHere = ['localhost', '127.0.0.1'].includes(new URL(issuer).hostname)
  const options = { execute: isHere ? [allowInsecureRequests] : [], timeout: 10 }
  const asked = known.get(key) ?? discovery(new URL(issuer), clientId, clientSecret, undefined, options)
  known.set(key, asked)
  return asked.catch((error: unknown) => {
    known.delete(key)
    throw error
  })
}

/**
 * People let us into what they have at a provider, such as their calendars. They come back to `page`, one of ours, with a code, and
 * only whoever has begun can take that up: nobody is led into giving us something for somebody else.
 */
export function openProviderSignOn({ PROVIDER_SIGN_ON, ADDRESS }: Settings, page: string) {
  const redirect_uri = `${ADDRESS}${page}`
  const purpose = `provider ${page}`
  const find = (provider: SignOnProvider) => PROVIDER_SIGN_ON.find(each => each.provider === provider)
  const open = async (provider: SignOnProvider) => {
    const client = find(provider)
    if (!client) throw new Error(`PROVIDER_SIGN_ON names no client for ${provider}.`)
    return connect(client)
  }

  return {
    find,

    async addressFor(queries: Queries, attempt: Attempt, scope: string) {
      const { buildAuthorizationUrl, calculatePKCECodeChallenge } = await import('openid-client')
      const { provider } = attempt
      const configuration = await open(provider).catch(refuse)
      const until = new Date(Date.now() + MINUTES * 60_000)
      const state = await makeLink(queries, purpose, JSON.stringify(attempt), until)
      const { verifier, nonce } = attemptSecrets(state)
      return buildAuthorizationUrl(configuration, {
        redirect_uri,
        scope,
        state,
        nonce,
        code_challenge: await calculatePKCECodeChallenge(verifier),
        code_challenge_method: 'S256',
        ...lasting[provider],
      }).href
    },

    /** Who has let us in, and the secret with which we come again. */
    async receive(queries: Queries, account: string, answer: { state: string; code: string; iss?: string }) {
      const attempt = JSON.parse(await takeLink(queries, purpose, answer.state)) as Attempt
      if (attempt.account !== account) throw linkExpired()
      const address = new URL(redirect_uri)
      for (const [name, value] of Object.entries(answer)) if (value) address.searchParams.set(name, value)
      const { state } = answer
      const { verifier, nonce } = attemptSecrets(state)
      const checks = { pkceCodeVerifier: verifier, expectedNonce: nonce, expectedState: state, idTokenExpected: true }
      const { authorizationCodeGrant } = await import('openid-client')
      const tokens = await open(attempt.provider)
        .then(configuration => authorizationCodeGrant(configuration, address, checks))
        .catch(refuse)
      const { email, preferred_username, sub } = tokens.claims()!
      if (!tokens.refresh_token) throw providerRefused()
      const name = [email, preferred_username].find(each => typeof each === 'string') ?? sub
      return {
        provider: attempt.provider,
        about: attempt.about,
        email: name.toLowerCase(),
        refreshToken: tokens.refresh_token,
        accessToken: tokens.access_token,
      }
    },

    /** What opens things for the next minutes. Some providers give a new secret each time. */
    async renew(provider: SignOnProvider, refreshToken: string) {
      const { refreshTokenGrant } = await import('openid-client')
      const { access_token, refresh_token = refreshToken } = await refreshTokenGrant(await open(provider), refreshToken)
      return { accessToken: access_token, refreshToken: refresh_token }
    },
  }
}
