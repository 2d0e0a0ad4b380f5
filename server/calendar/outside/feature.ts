import { z } from 'zod'
import { CALENDAR_PROVIDERS } from '#common/calendar/events/records.ts'
import * as functions from '#common/calendar/outside/functions.ts'
import {
  connectApple,
  disconnect,
  serveDisconnecting,
  subscribe,
  updatePreferences,
} from '#server/calendar/outside/connect.ts'
import { serveCopies } from '#server/calendar/outside/copyItems.ts'
import { serveFeed } from '#server/calendar/outside/feed.ts'
import { importFile, removeImported } from '#server/calendar/outside/importFile.ts'
import { copyAll, pullCalendar } from '#server/calendar/outside/jobs.ts'
import { servePulling } from '#server/calendar/outside/pullCalendar.ts'
import { listConnections } from '#server/calendar/outside/queries.ts'
import { finishSignIn, startSignIn } from '#server/calendar/outside/signIn.ts'
import { connectionState } from '#server/connections/shared/connections.ts'
import { onOwn, signedIn } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { timeZone } from '#server/core/inputs.ts'

const text = z.string().max(500)
const id = z.string().min(1).max(2000)

/** Calendars that people have elsewhere: what stands there shows here, and what they plan here stands there too. */
export default feature(functions, f => {
  const { settings } = f
  f.record('CalendarConnection', {
    home: 'account',
    write: 'SYSTEM',
    fields: {
      provider: z.enum(CALENDAR_PROVIDERS),
      capabilities: z.array(z.enum(['caldav', 'graph', 'subscription'])),
      ...connectionState,
      auto_push_enabled: z.boolean(),
      provider_user_email: text.nullish(),
      calendars: z.array(
        z.object({
          id,
          summary: text,
          background_color: text.nullish(),
          primary: z.boolean().optional(),
          writable: z.boolean(),
          selected: z.boolean(),
          is_default: z.boolean().optional(),
          version: text.nullish(),
          read_at: text.nullish(),
        }),
      ),
      last_pull_at: text.nullish(),
    },
    // The provider goes on to know the person by it, whatever address they have here.
    asWritten: ['provider_user_email', 'calendars'],
    skipsTrash: true,
    sample: { capabilities: ['subscription'] },
  })

  servePulling(f)
  serveCopies(f)
  serveDisconnecting(f)
  serveFeed(f)

  f.function(
    'connectAppleCalendar',
    { input: { apple_id: text.optional(), app_password: text.optional() }, access: signedIn },
    (asked, c) =>
      asked.apple_id === undefined && asked.app_password === undefined
        ? subscribe(c, settings)
        : connectApple(asked, c, settings),
  )
  f.function('readCalendarConfig', { input: {}, access: signedIn }, () => {
    const has = (provider: string) => settings.PROVIDER_SIGN_ON.some(each => each.provider === provider)
    return { google_configured: has('google'), outlook_configured: has('outlook') }
  })
  f.function(
    'startCalendarSignIn',
    { input: { provider: z.enum(['google', 'outlook']) }, access: signedIn },
    (asked, c) => startSignIn(asked, c, settings),
  )
  f.function(
    'finishCalendarSignIn',
    {
      input: { state: z.string().max(100), code: z.string().max(4000), iss: z.string().max(1000).optional() },
      access: signedIn,
    },
    (answer, c) => finishSignIn(answer, c, settings),
  )
  const own = { input: { connection_id: id }, access: onOwn('CalendarConnection', 'connection_id', 'MANAGE') }
  f.function(
    'updateCalendarPreferences',
    {
      ...own,
      input: {
        connection_id: id,
        auto_push_enabled: z.boolean().optional(),
        calendar_ids: z.array(id).max(1000).optional(),
        default_calendar_id: id.optional(),
      },
    },
    updatePreferences,
  )
  f.function('syncCalendars', { input: {}, access: signedIn }, async (_, c) => {
    const { account } = c.caller
    const connections = await listConnections(c.queries, { account })
    for (const each of connections) await c.start(pullCalendar, each)
    if (connections.length) await c.start(copyAll, { account })
    return { connections: connections.length }
  })
  f.function(
    'importCalendarFile',
    {
      input: {
        file_name: z.string().max(1000),
        text: z
          .string()
          .max(10_000_000)
          .meta({ examples: ['BEGIN:VEVENT\nDTSTART:20300102\nEND:VEVENT'] }),
        timezone: timeZone,
      },
      access: signedIn,
      mostMegabytes: 11,
    },
    importFile,
  )
  f.function('removeImportedEvents', { input: { event_id: id.optional() }, access: signedIn }, removeImported)
  f.function('disconnectCalendar', own, ({ connection_id }, c) => disconnect(c, settings, connection_id))
})
