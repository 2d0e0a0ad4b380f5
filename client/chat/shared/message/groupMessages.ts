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
  sender: string
  messages: Message[]
}

const BREAK_MS = 5 * 60_000
/** It stands by itself. */
const standsAlone = ({ message_type = 'MESSAGE' }: Message) => message_type !== 'MESSAGE'
/** A browser draws groups as a whole, and those near the window only. They begin at the same messages however many are known. */
const MOST = 10

interface Surroundings {
  /** The message above them. */
  before?: Message
  firstUnreadId?: string | null
  /** Names the day of an instant, wherever the person is. */
  dayOf: (at: string) => string
}

export function groupMessages(messages: readonly Message[], { before, firstUnreadId, dayOf }: Surroundings) {
  const groups: MessageGroup[] = []
  let last = before
  for (const message of messages) {
    const { created_date: at, sender_id: sender } = message
    const isOtherDay = !last || dayOf(last.created_date) !== dayOf(at)
    const isNew = message.id === firstUnreadId
    const isLater = !!last && Date.parse(at) - Date.parse(last.created_date) > BREAK_MS
    const isFirstReply = !!last && last.id === message.parent_message_id
    const isOther =
      isOtherDay ||
      isNew ||
      isLater ||
      isFirstReply ||
      last?.sender_id !== sender ||
      standsAlone(last) ||
      standsAlone(message)
    if (isOther || message.number % MOST === 0 || !groups.length)
      groups.push({ ...(isOtherDay && { day: at }), isNew, isContinued: !isOther, sender, messages: [message] })
    else groups.at(-1)!.messages.push(message)
    last = message
  }
  return groups
}
