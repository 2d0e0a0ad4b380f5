import type { ChatSearchFilterSet } from '#common/chat/functions.ts'
import { addDays, type Day } from '#common/core/days.ts'
import { instantIn } from '#common/core/text/timeZones.ts'

export interface SearchFilters extends Pick<ChatSearchFilterSet, 'sender' | 'has'> {
  /** The first and the last day, as the person lives them. */
  start?: Day
  end?: Day
}

/** What somebody looks for in a conversation, and how far they have come with it. */
export interface ConversationSearch {
  text: string
  filters: SearchFilters
  /** The match at which they are. */
  activeId?: string
  /** On a phone: they look at the matches in the conversation, and not at the list of them. */
  isPreview?: boolean
}

export const noSearch: ConversationSearch = { text: '', filters: {} }

/** The same for the server, to which a day is two instants. */
export const toFilterSet = ({ sender, has, start, end }: SearchFilters, timeZone: string): ChatSearchFilterSet => ({
  sender,
  has,
  since: start && instantIn(timeZone, start, '00:00').toISOString(),
  until: end && instantIn(timeZone, addDays(end, 1), '00:00').toISOString(),
})
