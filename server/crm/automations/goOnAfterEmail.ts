import type { OutgoingSubmissionState } from '#common/email/records.ts'
import { goOnAll } from '#server/automations/shared/goOnAll.ts'
import type { Follower } from '#server/core/feature.ts'

/** For what a sequence waits that has written to its lead. */
export const emailLeft = (id: string) => `email ${id}`

const isOnItsWay = (state?: OutgoingSubmissionState | null) => state === 'QUEUED' || state === 'SENDING'

/** A sequence goes on once its email has left: where the mailbox can't send for a while, the next one would leave together with it. */
export const goOnAfterEmail: Follower<'OutgoingEmail'> = (changes, c) =>
  goOnAll(
    c,
    changes.flatMap(({ id, action, changed }) =>
      action === 'deleted' || (changed.state && !isOnItsWay(changed.state.to)) ? emailLeft(id) : [],
    ),
  )
