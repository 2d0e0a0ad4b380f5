import type { Stream } from '#client/chat/message/StreamContext.ts'
import { isNewWithinWeek } from '#common/chat/isNewWithinWeek.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Whether a message is made of its sender's own words. A poll stays as it was asked, and what is said of a call as it was. */
export const hasOwnWords = ({ decision_poll, call }: RecordOf<'ChatMessage'>) => !decision_poll && !call

type Place = Pick<ReturnType<Stream['view']['getSnapshot']>, 'messages' | 'closed'>

/**
 * Whether a message can still be changed and deleted: a week after others have seen it, it stays. How far they have seen is known
 * only of the messages of a place, and not of what stands above or beside them.
 */
export const mayStillChange = (
  { id, created_date, number }: Pick<RecordOf<'ChatMessage'>, 'id' | 'created_date' | 'number'>,
  { messages, closed }: Place,
  isOwn: boolean,
) =>
  isNewWithinWeek({ firstSeenAt: created_date }) ||
  (messages.some(each => each.id === id) && number > (isOwn ? closed.own : closed.others))
