import type { ImapFlow } from 'imapflow'

interface Limits {
  seconds: number
  /** Of all that the mail server says meanwhile. */
  megabytes: number
}

/**
 * Hangs up on a mail server that takes longer than this for what is done with it, or says more: one that never comes to an end would
 * keep others waiting, and fill our memory.
 */
export async function within<Result>(
  imap: ImapFlow,
  { seconds, megabytes }: Limits,
  work: () => Promise<Result>,
): Promise<Result> {
  const end = performance.now() + seconds * 1000
  const most = imap.stats().received + megabytes * 2 ** 20
  const watch = setInterval(() => {
    if (performance.now() > end || imap.stats().received > most) imap.close()
  }, 100)
  try {
    return await work()
  } finally {
    clearInterval(watch)
  }
}
