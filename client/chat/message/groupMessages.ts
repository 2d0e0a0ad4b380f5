import type { RecordOf } from '#common/core/records.ts'

type Message = RecordOf<'ChatMessage'>

/** What somebody has written without a break. */
export interface MessageGroup {
  /** Where another day begins, one of its instants. */
  day?: string
  /** The messages from here on were unread. */
  isNew: boolean
  /** It only goes on with the group above. */
  isContinued: boolean
  /** The group below goes on with it. */
  isUnfinished?: boolean
  sender: string
  messages: Message[]
}

const BREAK_MS = 5 * 60_000
/** It stands by itself. */
const standsAlone = ({ message_type = 'MESSAGE' }: Message) => message_type !== 'MESSAGE'
/** A browser draws groups as a whole, and those near the window only. They begin at the same messages however many are known. */
const MOST = 10

interface Surroundings {
  /** The message above them, and the one below. */
  before?: Message
  after?: Message
  firstUnreadId?: string | null
  /** Names the day of an instant, wherever the person is. */
  dayOf: (at: string) => string
}

export function groupMessages(
  messages: readonly Message[],
  { before, after, firstUnreadId, dayOf }: Surroundings,
): MessageGroup[] {
  const isOtherDay = (last: Message | undefined, { created_date: at }: Message) =>
    !last || dayOf(last.created_date) !== dayOf(at)
  const goesOn = (last: Message | undefined, message: Message) =>
    !!last &&
    !isOtherDay(last, message) &&
    message.id !== firstUnreadId &&
    Date.parse(message.created_date) - Date.parse(last.created_date) <= BREAK_MS &&
    last.id !== message.parent_message_id &&
    last.sender_id === message.sender_id &&
    last.rule_name === message.rule_name &&
    !standsAlone(last) &&
    !standsAlone(message)

  const groups: MessageGroup[] = []
  let last = before
  for (const message of messages) {
    const isContinued = goesOn(last, message)
    const group = groups.at(-1)
    if (isContinued && group && message.number % MOST !== 0) group.messages.push(message)
    else {
      if (group) group.isUnfinished = isContinued
      groups.push({
        ...(isOtherDay(last, message) && { day: message.created_date }),
        isNew: message.id === firstUnreadId,
        isContinued,
        sender: message.sender_id,
        messages: [message],
      })
    }
    last = message
  }
  if (after && last && groups.length) groups.at(-1)!.isUnfinished = goesOn(last, after)
  return groups
}
