import { ResponseBodyError } from 'openid-client'
import type { CalendarProblem } from '#common/calendar/outside/records.ts'
import { textIn } from '#server/calendar/outside/copy.ts'
import { openCalDav } from '#server/calendar/outside/openCalDav.ts'
import { openGraph } from '#server/calendar/outside/openGraph.ts'
import { CalendarError, type CalendarPort } from '#server/calendar/outside/port.ts'
import type { KnownConnection } from '#server/calendar/outside/queries.ts'
import { readAccount, timeZoneOf } from '#server/core/accounts/accounts.ts'
import type { Changing } from '#server/core/feature.ts'
import type { Working } from '#server/core/jobs/jobs.ts'
import { openProviderSignOn, type SignOnProvider } from '#server/core/outside/providerSignOn.ts'
import { readSecret, saveSecret } from '#server/core/outside/secrets.ts'
import type { Settings } from '#server/core/settings.ts'
import { inEachLanguage, notify } from '#server/notifications/shared/notify.ts'

/** As long as an outside calendar may take for one thing: one that says a word now and then would keep us for ever. */
export const within = (milliseconds = 30_000) => AbortSignal.timeout(milliseconds)

/** What an Apple ID opens. */
export interface AppleKey {
  apple_id: string
  app_password: string
}

export const openApple = (
  { CALDAV_ADDRESS }: Settings,
  { apple_id, app_password }: AppleKey,
  timeZone?: string,
): CalendarPort =>
  openCalDav({
    timeZone,
    address: CALDAV_ADDRESS,
    authorization: `Basic ${Buffer.from(`${apple_id}:${app_password}`).toString('base64')}`,
    ownHosts: [new URL(CALDAV_ADDRESS).host],
  })

export const signOnOf = (settings: Settings) => openProviderSignOn(settings, '/Calendar')

interface SignedOn {
  provider: SignOnProvider
  email: string
  accessToken: string
  timeZone?: string
}

/** The calendars of somebody whom a provider has signed in. */
export function openSignedOn(settings: Settings, { provider, email, accessToken, timeZone }: SignedOn): CalendarPort {
  const own = signOnOf(settings).find(provider)?.calendars
  const place = { authorization: `Bearer ${accessToken}`, ownHosts: own ? [new URL(own).host] : [] }
  if (provider === 'outlook') return openGraph({ ...place, address: own ?? 'https://graph.microsoft.com/v1.0' })
  const usual = `https://apidata.googleusercontent.com/caldav/v2/${encodeURIComponent(email)}/user`
  return openCalDav({ ...place, timeZone, address: own ?? usual })
}

/** A connected calendar that is read and written, or nothing if it was disconnected. */
export async function openConnection({ change }: Pick<Working, 'change'>, settings: Settings, known: KnownConnection) {
  const { account, id } = known
  const { connection, secret, timeZone } = await change(async c => ({
    timeZone: timeZoneOf(await readAccount(c.queries, account)) ?? undefined,
    connection: (await c.systemIn('', account).list('CalendarConnection', { query: { id } }))[0],
    secret: await readSecret(c.queries, settings, id),
  }))
  if (!connection || connection.capabilities.includes('subscription')) return
  if (!secret) throw new CalendarError('REFUSED')
  const { provider, provider_user_email: email } = connection
  if (provider === 'apple') return { connection, port: openApple(settings, JSON.parse(secret) as AppleKey, timeZone) }
  const { accessToken, refreshToken } = await signOnOf(settings)
    .renew(provider, secret)
    .catch((error: unknown) => {
      // Whoever has shut us out there says so; all else may be over soon.
      throw new CalendarError(error instanceof ResponseBodyError ? 'REFUSED' : 'UNAVAILABLE', error)
    })
  if (refreshToken !== secret) await change(c => saveSecret(c.queries, settings, id, refreshToken))
  return { connection, port: openSignedOn(settings, { provider, email: email ?? '', accessToken, timeZone }) }
}

/** Its owner hears of it when only they can mend that. */
export async function noteProblem(c: Changing, { account, id }: KnownConnection, last_error: CalendarProblem) {
  const own = c.systemIn('', account)
  const [connection] = await own.list('CalendarConnection', { query: { id } })
  if (!connection || connection.last_error === last_error) return
  const isRefused = last_error === 'REFUSED'
  await own.update('CalendarConnection', id, { last_error, ...(isRefused && { status: 'ATTENTION' }) })
  if (!isRefused) return
  await c.start(notify, {
    to: [account],
    event: 'reports',
    type: 'CALENDAR_CLOSED',
    title: inEachLanguage(language => textIn(language)('A calendar does not let us in any more')),
    message: connection.provider_user_email ?? '',
    url: '/Calendar?outside=open',
    group: `calendar ${id}`,
  })
}
