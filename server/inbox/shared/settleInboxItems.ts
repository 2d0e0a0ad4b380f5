import type { Language } from '#common/core/text/language.ts'
import { job } from '#server/core/jobs/jobs.ts'

interface Settled {
  account: string
  /** Of the notifications: see `notify`. */
  group: string
  /** What has become of it, for those who show it. */
  metadata?: Record<string, unknown>
  /** What stands there from now on in place of what was asked. */
  message?: Record<Language, string>
  /** The number of the job that began with this: what was asked for later stays. */
  since?: string
}

/** What a notification asked for is done, wherever and by whomever: the person need not look at it any more. */
export const settleInboxItems = job<Settled>('settleInboxItems')
