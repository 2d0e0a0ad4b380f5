import { setTimeout as wait } from 'node:timers/promises'
import { CHANNEL_KINDS } from '#common/crm/messaging/channels/records.ts'
import { ConnectionError } from '#server/connections/shared/connections.ts'
import type { Beside } from '#server/core/feature.ts'
import { ServiceError } from '#server/core/outside/askService.ts'
import type { Arrival } from '#server/core/outside/messageService.ts'
import { report } from '#server/core/report.ts'
import type { Settings } from '#server/core/settings.ts'
import { type BotPlace, giveTurnBack, takeTurn } from '#server/crm/messaging/channels/botTurns.ts'
import { openChannel, withChannel } from '#server/crm/messaging/channels/openChannel.ts'
import { takeNews } from '#server/crm/messaging/channels/takeNews.ts'
import { findOpenChannels } from '#server/crm/messaging/queries.ts'

const LOOK_MS = 15_000
const AGAIN_MS = 5_000
const MOST_TRIES = 4

const listeners = new Set<(id: string) => void>()
/** A connection has changed: asks its service with what opens it now, or no more. */
export const renewBot = (id: string) => listeners.forEach(hear => hear(id))

/**
 * Asks the services of all bots what has come in, one request for each at a time, and waits there until something does. What we have not
 * stored yet they keep, and say again.
 */
export const receiveFromBots =
  (settings: Settings): Beside =>
  async ({ change }) => {
    const closing = new AbortController()
    const asked = new Map<string, { place: BotPlace; stop: AbortController; end: Promise<void> }>()
    const changed = new Set<string>()
    const isShared = !!settings.DATABASE_URL
    const asking = CHANNEL_KINDS.filter(kind => openChannel(settings, kind).receive)

    async function look() {
      const open = await change(c => findOpenChannels(c.queries, asking))
      for (const [id, { stop, end }] of asked)
        if (changed.has(id) || !open.some(each => each.id === id)) {
          stop.abort()
          await end
        }
      changed.clear()
      for (const place of open) {
        if (asked.has(place.id) || closing.signal.aborted) continue
        const stop = new AbortController()
        const end = ask(place, stop.signal)
          .catch(error => report(`Messages of ${place.id} wait for the next look:`, error))
          .finally(() => asked.delete(place.id))
        asked.set(place.id, { place, stop, end })
      }
    }

    async function ask(place: BotPlace, signal: AbortSignal) {
      const pause = (ms: number) => wait(ms, undefined, { signal }).catch(() => {})
      let since = ''
      while (!signal.aborted)
        try {
          if (isShared && !(await change(c => takeTurn(c, place)))) await pause(LOOK_MS)
          else {
            const next = await receive(place, since, signal)
            if (next === undefined) return // it has gone, or is switched off
            since = next
          }
        } catch (error) {
          if (signal.aborted) return
          const isTaken = error instanceof ServiceError && error.status === 409
          if (isTaken) await noteTaken(place, true)
          // Whoever has shut us out is asked again once somebody has entered another key.
          if (error instanceof ConnectionError && error.problem === 'REFUSED') return
          if (!(error instanceof ServiceError || error instanceof ConnectionError))
            report(`Messages of ${place.id} were not received:`, error)
          await pause(isTaken ? LOOK_MS : AGAIN_MS)
        }
    }

    const receive = (place: BotPlace, since: string, signal: AbortSignal) =>
      withChannel({ change }, settings, place, async (channel, account, connection) => {
        const news = await channel.receive!(account, since, signal)
        if (connection.is_taken) await noteTaken(place, false)
        for (const arrival of news.arrivals) await store(place, arrival)
        return news.since
      })

    const noteTaken = ({ id, workspace }: BotPlace, is_taken: boolean) =>
      change(c => c.systemIn(workspace).update('CrmChannel', id, { is_taken: is_taken || null }))

    /** One that can not be stored must not keep all others from coming. */
    async function store({ id, workspace }: BotPlace, arrival: Arrival) {
      for (let tries = 1; ; tries++)
        try {
          return await change(async c => {
            const [connection] = await c.systemIn(workspace).list('CrmChannel', { query: { id }, limit: 1 })
            if (connection) await takeNews(c, connection, { arrivals: [arrival], receipts: [] })
          })
        } catch (error) {
          await change(() => {}) // if the database has gone, all of them are asked for again
          if (tries === MOST_TRIES) return report(`A message to ${id} was not stored:`, error)
          await wait(2 ** tries * 100)
        }
    }

    let wake = () => {}
    const hear = (id: string) => {
      changed.add(id)
      wake()
    }
    listeners.add(hear)
    const looking = (async () => {
      while (!closing.signal.aborted) {
        await look().catch(error => {
          changed.clear()
          report('The bots were not found:', error)
        })
        if (changed.size || closing.signal.aborted) continue
        await new Promise<void>(resolve => {
          const timer = setTimeout(resolve, LOOK_MS)
          timer.unref()
          wake = () => {
            clearTimeout(timer)
            resolve()
          }
        })
      }
    })()

    return async () => {
      listeners.delete(hear)
      closing.abort()
      wake()
      await looking
      const all = [...asked.values()]
      for (const { stop } of all) stop.abort()
      await Promise.all(all.map(({ end }) => end))
      if (isShared) for (const { place } of all) await change(c => giveTurnBack(c, place)).catch(() => {})
    }
  }
