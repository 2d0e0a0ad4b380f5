import { setTimeout as wait } from 'node:timers/promises'
import type { Connection } from '#server/core/live/liveChannels.ts'
import type { Settings } from '#server/core/settings.ts'
import { receiveMail } from '#server/email/receiving/jobs.ts'
import { findReceiving, noteFailure } from '#server/email/receiving/progress.ts'
import { emailCodeOf } from '#server/email/shared/errors.ts'
import { type MailboxPlace, withMailbox } from '#server/email/shared/withMailbox.ts'

interface Watched {
  watchers: Set<object>
  stop: AbortController
}
const watched = new Map<string, Watched>()

/** One mail often brings several notices. */
const PAUSE_MS = 100
const LEAST_MS = 1000
/** Whoever comes and goes from one mailbox to another leaves the first one open for a while. */
const REST_MS = 30_000
const AGAIN_MS = 30_000

/**
 * Listens at the mail server for as long as somebody has a mailbox open, and receives what comes into its inbox at once. Answers how to
 * say that they have gone.
 */
export function watchMailbox({ change }: Pick<Connection, 'change'>, settings: Settings, place: MailboxPlace) {
  const { connectionId } = place
  const known = watched.get(connectionId)
  const entry = known ?? { watchers: new Set(), stop: new AbortController() }
  const watcher = {}
  entry.watchers.add(watcher)
  if (!known) {
    watched.set(connectionId, entry)
    void listen({ change }, settings, place, entry.stop.signal)
  }
  return () => {
    entry.watchers.delete(watcher)
    void wait(REST_MS, undefined, { ref: false }).then(() => {
      if (entry.watchers.size || watched.get(connectionId) !== entry) return
      watched.delete(connectionId)
      entry.stop.abort()
    })
  }
}

async function listen(
  { change }: Pick<Connection, 'change'>,
  settings: Settings,
  place: MailboxPlace,
  signal: AbortSignal,
) {
  if (settings.MAIL_PAUSED) return
  let timer: NodeJS.Timeout | undefined
  let last = 0
  const receive = () => {
    clearTimeout(timer)
    // A server may say without end that something has come.
    const pause = Math.max(PAUSE_MS, last + LEAST_MS - Date.now())
    timer = setTimeout(() => {
      last = Date.now()
      void change(c => c.start(receiveMail, { ...place, path: 'INBOX' })).catch(() => {})
    }, pause)
  }
  const isPaused = () => change(async c => (await findReceiving(c, place))?.state === 'PAUSED')
  const listenOnce = async () => {
    // Providers close an account on which a wrong password is tried again and again.
    if (await isPaused()) return
    await withMailbox(
      { change: work => change(async c => work(c)) },
      settings,
      place,
      async imap => {
        await imap.mailboxOpen('INBOX', { readOnly: true })
        receive() // something may have come before we listen
        for (const event of ['exists', 'expunge', 'flags'] as const) imap.on(event, receive)
        signal.addEventListener('abort', () => imap.close())
        while (imap.usable && !signal.aborted) {
          await imap.idle()
          await wait(LEAST_MS, undefined, { ref: false }) // some end it at once, again and again
        }
      },
      'watching',
    )
  }
  while (!signal.aborted) {
    const begun = performance.now()
    await listenOnce()
      .catch(async (error: unknown) => {
        // Of all else receiving itself says what is wrong.
        if (emailCodeOf(error) === 'EMAIL_REFUSED') await change(c => noteFailure(c, place, 'EMAIL_REFUSED'))
      })
      .catch(() => {})
    const pause = Math.max(0, begun + AGAIN_MS - performance.now())
    await wait(pause, undefined, { signal, ref: false }).catch(() => {})
  }
}
