import { job } from '#server/core/jobs.ts'

interface Settled {
  account: string
  /** Of the notifications: see `notify`. */
  group: string
  /** What has become of it. */
  metadata: Record<string, unknown>
}

/** What a notification asked for is done, wherever the person did it. */
export const settleInboxItems = job<Settled>('settleInboxItems')
