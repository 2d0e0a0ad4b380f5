import { messageDirections } from '#client/ui/text/textDirection.ts'
import { displayMessageBody } from '#common/chat/displayMessageBody.ts'
import type { RecordOf } from '#common/core/records.ts'

/** How the words of each message run that people see: the line that one was passed on is left out. */
export const directionsOf = (messages: readonly (RecordOf<'ChatMessage'> | undefined)[], fallback?: string) =>
  messageDirections(
    messages.map(message => message && { ...message, body_rich: displayMessageBody(message) }),
    fallback,
  ).directions
