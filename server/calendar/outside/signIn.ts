import type { finishCalendarSignIn, startCalendarSignIn } from '#common/calendar/outside/functions.ts'
import type { InputOf } from '#common/core/functions.ts'
import { keepConnection } from '#server/calendar/outside/connect.ts'
import { openSignedOn, signOnOf, within } from '#server/calendar/outside/connections.ts'
import { notSetUp, refuse, signInFailed } from '#server/calendar/outside/errors.ts'
import { Refusal } from '#server/core/errors.ts'
import type { Reading } from '#server/core/feature.ts'
import { report } from '#server/core/report.ts'
import type { Settings } from '#server/core/settings.ts'

const scopes = {
  google: 'openid email https://www.googleapis.com/auth/calendar',
  outlook: 'openid email offline_access https://graph.microsoft.com/Calendars.ReadWrite',
}

function fail(error: unknown): never {
  if (error instanceof Refusal) throw error
  report('A provider has not let somebody in:', error)
  throw signInFailed()
}

export async function startSignIn({ provider }: InputOf<typeof startCalendarSignIn>, c: Reading, settings: Settings) {
  const signOn = signOnOf(settings)
  if (!signOn.find(provider)) throw notSetUp()
  const { account } = c.caller
  return { auth_url: await signOn.addressFor(c.queries, { account, provider }, scopes[provider]).catch(fail) }
}

export async function finishSignIn(answer: InputOf<typeof finishCalendarSignIn>, c: Reading, settings: Settings) {
  const { provider, email, refreshToken, accessToken } = await signOnOf(settings)
    .receive(c.queries, c.caller.account, answer)
    .catch(fail)
  if (!refreshToken) throw signInFailed()
  const calendars = await openSignedOn(settings, { provider, email, accessToken }).listCalendars(within()).catch(refuse)
  return c.change(c =>
    keepConnection(c, settings, {
      provider,
      capabilities: [provider === 'google' ? 'caldav' : 'graph'],
      provider_user_email: email,
      calendars,
      secret: refreshToken,
    }),
  )
}
