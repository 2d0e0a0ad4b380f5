import type { MessagePage } from '#common/chat/functions.ts'
import { isNewWithinWeek } from '#common/chat/isNewWithinWeek.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Whether a message is made of its sender's own words. A poll stays as it was asked, and what is said of a call as it was. */
export const hasOwnWords = ({ decision_poll, call }: RecordOf<'ChatMessage'>) => !decision_poll && !call

/** Whether a message can still be changed and deleted: a week after others have seen it, it stays. */
export const mayStillChange = (
  { created_date, number }: RecordOf<'ChatMessage'>,
  closed: MessagePage['closed'],
  isOwn: boolean,
) => isNewWithinWeek({ firstSeenAt: created_date }) || number > (isOwn ? closed.own : closed.others)
