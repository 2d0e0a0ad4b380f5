import type { RecordOf } from '#common/core/records.ts'

type Said = Pick<RecordOf<'ChatMessage'>, 'body_rich' | 'shared_message'>

/** The text of a message. That it was passed on is said by the line above it, in the language of whoever did so. */
export const displayMessageBody = ({ body_rich, shared_message }: Said) =>
  shared_message?.id ? body_rich.replace(/^↪ [^\n]*(\n\n|$)/, '') : body_rich

/** What a message says once its text is another one. That it was passed on still stands in a line of its own. */
export function replaceMessageBody(message: Said, text: string) {
  const { body_rich } = message
  const line = body_rich.slice(0, body_rich.length - displayMessageBody(message).length).trim()
  return [line, text].filter(Boolean).join('\n\n')
}
