import type { RecordOf } from '#common/core/records.ts'

/** The text of a message. That it was passed on is said by the line above it, in the language of whoever did so. */
export const displayMessageBody = ({
  body_rich,
  shared_message,
}: Pick<RecordOf<'ChatMessage'>, 'body_rich' | 'shared_message'>) =>
  shared_message?.id ? body_rich.replace(/^↪ [^\n]*(\n\n|$)/, '') : body_rich
