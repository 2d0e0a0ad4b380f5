import { hash, timingSafeEqual } from 'node:crypto'
import { z } from 'zod'
import type * as functions from '#common/calendar/outside/functions.ts'
import { toICalendar } from '#common/meetings/iCalendar.ts'
import { copyMeeting, copyTask } from '#server/calendar/outside/copies.ts'
import { listPlanned } from '#server/calendar/outside/planned.ts'
import { findConnection } from '#server/calendar/outside/queries.ts'
import { anyone, onOwn } from '#server/core/access.ts'
import { newToken } from '#server/core/accounts/links.ts'
import { Answer } from '#server/core/door/answer.ts'
import { linkExpired, notFound } from '#server/core/errors.ts'
import type { Registry } from '#server/core/feature.ts'
import { readSecret, saveSecret } from '#server/core/outside/secrets.ts'

const MONTH_MS = 31 * 86_400_000
const digest = (text: string) => hash('sha256', text, 'buffer')

/** What somebody plans here, for a calendar that only reads: a secret link that works until they disconnect it. */
export function serveFeed(f: Registry<typeof functions>) {
  const { settings } = f
  f.function(
    'readCalendarLink',
    { input: { connection_id: z.string() }, access: onOwn('CalendarConnection', 'connection_id', 'MANAGE') },
    async ({ connection_id }, c) => {
      const { capabilities } = await c.get('CalendarConnection', connection_id)
      if (!capabilities.includes('subscription')) throw notFound()
      const token =
        (await readSecret(c.queries, settings, connection_id)) ??
        // The server's key was lost, and the old link with it.
        (await c.change(async ({ queries }) => {
          const made = newToken()
          await saveSecret(queries, settings, connection_id, made)
          return made
        }))
      return { subscription_url: `${settings.ADDRESS}/api/calendar/feeds/${connection_id}/${token}.ics` }
    },
  )

  f.path(
    'GET /calendar/feeds/:id/:token',
    {
      input: { id: z.string().max(100), token: z.string().max(100) },
      access: anyone({ most: 50_000 }), // a provider reads the calendars of many people from one address
      changes: false,
    },
    async ({ id, token }, c) => {
      const known = await findConnection(c.queries, id)
      const secret = known?.isSubscription && (await readSecret(c.queries, settings, id))
      if (!secret || !timingSafeEqual(digest(`${secret}.ics`), digest(token))) throw linkExpired()
      const { account } = known
      const events = await c.change(async c => {
        const { email, meetings, tasks } = await listPlanned(c, account, new Date(Date.now() - MONTH_MS))
        const events = [
          ...meetings.map(meeting => ({ id: meeting.id, ...copyMeeting(meeting, email, settings) })),
          ...tasks.map(task => ({ id: task.id, ...copyTask(task, settings) })),
        ]
        return events.filter(({ start_at }) => start_at)
      })
      return new Answer(toICalendar(events, new URL(settings.ADDRESS).hostname), {
        type: 'text/calendar; charset=utf-8',
      })
    },
  )
}
