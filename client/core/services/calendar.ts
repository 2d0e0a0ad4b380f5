import { emitEntityChange } from '#client/core/data/changes.ts'
import { invalidateCalendarReads } from '#client/core/data/readInvalidation.ts'
import { readThrough } from '#client/core/http/readThrough.ts'
import { type Answer, listIn, read, readList, send } from '#client/core/services/serviceCalls.ts'
import type { Kind } from '#common/core/records.ts'

const FIVE_MINUTES = 300_000
const HALF_AN_HOUR = 1_800_000
const SIX_HOURS = 21_600_000

export interface Reading {
  /** False: without a connection an answer from earlier will not do. */
  staleIfError?: boolean
  fresh?: boolean
}

const keptFor = (ttlMs: number, persistMs: number, { staleIfError = true, fresh }: Reading = {}) => ({
  ttlMs,
  persistMs,
  staleIfError,
  forceFresh: fresh,
})

type Place = [workspaceId: string, eventType: string, eventId: string, providers: string[]]

const eventOf = (...[workspace_id, event_type, event_id, providers]: Place) => ({
  workspace_id,
  event_type,
  event_id,
  providers,
})

/** Where the person comes back to after they have let the application into their calendar. */
const connect =
  (provider: 'google' | 'outlook') =>
  (workspace_id: string, return_url: string = location.href) =>
    read<{ url?: string }>(`/calendar/${provider}/connect`, { workspace_id, return_url })

/** Sends what other answers about calendars depend on. */
async function change(path: string, data: object) {
  const answer = (await send<Answer | undefined>('POST', `/calendar/${path}`, data)) || {}
  invalidateCalendarReads()
  return answer
}

/** The calendars that people have elsewhere, and what goes to and fro. */
export const calendar = {
  getConfig: () =>
    readThrough(
      'read:calendar-config',
      signal => read('/calendar/config', undefined, { signal }),
      keptFor(FIVE_MINUTES, SIX_HOURS),
    ),
  getConnections: (workspace_id: string, reading?: Reading) =>
    readThrough(
      `read:calendar-connections:${workspace_id}`,
      signal => readList('/calendar/connections', { workspace_id }, { signal }),
      keptFor(60_000, SIX_HOURS, reading),
    ),
  updateConnectionPreferences: (workspace_id: string, provider: string, autoPushEnabled: boolean) =>
    change('connections/preferences', { workspace_id, provider, auto_push_enabled: autoPushEnabled }),

  connectGoogle: connect('google'),
  disconnectGoogle: (workspace_id: string, accountId = '') =>
    change('google/disconnect', { workspace_id, account_id: accountId || undefined }),
  connectOutlook: connect('outlook'),
  disconnectOutlook: (workspace_id: string) => change('outlook/disconnect', { workspace_id }),
  connectApple: (workspace_id: string, credentials: object) =>
    change('apple/connect', { ...credentials, workspace_id }),
  disconnectApple: (workspace_id: string) => change('apple/disconnect', { workspace_id }),

  listGoogleCalendars: (workspace_id: string, reading?: Reading) =>
    readThrough(
      `read:google-calendars:${workspace_id}`,
      async signal => {
        const { calendars, accounts } = await read('/calendar/google/calendars', { workspace_id }, { signal })
        return { calendars: listIn(calendars), accounts: listIn(accounts) }
      },
      keptFor(FIVE_MINUTES, HALF_AN_HOUR, reading),
    ),
  setGoogleDefaultCalendar: (workspace_id: string, account_id: string, calendar_id: string) =>
    change('google/default-calendar', { workspace_id, account_id, calendar_id }),
  updateGoogleCalendarPreferences: (
    workspace_id: string,
    account_id: string,
    calendar_ids: string[] = [],
    default_calendar_id?: string,
  ) => change('google/calendars/preferences', { workspace_id, account_id, calendar_ids, default_calendar_id }),

  syncEvent: (...[workspaceId, type, id, providers, action = 'upsert']: [...Place, action?: string]) =>
    send('POST', '/calendar/sync/event', { ...eventOf(workspaceId, type, id, providers), action }),
  enqueueSyncJob: (
    ...[workspaceId, type, id, providers, action = 'upsert', connected_only = false]: [
      ...Place,
      action?: string,
      connectedOnly?: boolean,
    ]
  ) => send('POST', '/calendar/sync/job', { ...eventOf(workspaceId, type, id, providers), action, connected_only }),
  processQueued: (workspace_id: string) => send('POST', '/calendar/sync/queued', { workspace_id }),
  /** Fetches what has changed elsewhere: from these providers, or from all. */
  pullExternal: (workspace_id: string, providers: string[] = []) =>
    change('sync/pull', { workspace_id, providers: providers.length ? providers : undefined }),

  async importEvents(workspaceId: string, provider: string, events: object[]) {
    const answer = await send<{ events?: unknown }>('POST', '/calendar/import', {
      workspace_id: workspaceId,
      provider,
      events,
    })
    if (!Array.isArray(answer?.events)) throw new Error('Calendar import was not confirmed')
    invalidateCalendarReads()
    emitEntityChange('CalendarExternalEvent' as Kind, 'updated', null, null, { workspaceId })
    return answer.events as Answer[]
  },
}
