import type { finishCalendarSignIn, startCalendarSignIn } from '#common/calendar/outside/functions.ts'
import type { InputOf } from '#common/core/functions.ts'
import { keepConnection } from '#server/calendar/outside/connect.ts'
import { openSignedOn, signOnOf, within } from '#server/calendar/outside/connections.ts'
import { notSetUp } from '#server/calendar/outside/errors.ts'
import { refuse } from '#server/calendar/outside/refuse.ts'
import type { Reading } from '#server/core/feature.ts'
import type { Settings } from '#server/core/settings.ts'

const scopes = {
  google: 'openid email https://www.googleapis.com/auth/calendar',
  outlook: 'openid email offline_access https://graph.microsoft.com/Calendars.ReadWrite',
}

export async function startSignIn({ provider }: InputOf<typeof startCalendarSignIn>, c: Reading, settings: Settings) {
  const signOn = signOnOf(settings)
  if (!signOn.find(provider)) throw notSetUp()
  const { account } = c.caller
  return { auth_url: await signOn.addressFor(c.queries, { account, provider }, scopes[provider]) }
}

export async function finishSignIn(answer: InputOf<typeof finishCalendarSignIn>, c: Reading, settings: Settings) {
  const signedIn = await signOnOf(settings).receive(c.queries, c.caller.account, answer)
  const { provider, email, refreshToken, accessToken } = signedIn
  const calendars = await openSignedOn(settings, { provider, email, accessToken }).listCalendars(within()).catch(refuse)
  return c.change(c =>
    keepConnection(c, settings, {
      provider,
      capabilities: [provider === 'google' ? 'caldav' : 'graph'],
      provider_user_email: email,
      calendars,
      key: { refreshToken },
    }),
  )
}
