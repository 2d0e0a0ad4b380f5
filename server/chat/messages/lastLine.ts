import type { Patch, RecordOf } from '#common/core/records.ts'
import { shorten } from '#common/core/text/plainText.ts'
import { mediaAlone } from '#common/files/mediaAlone.ts'

/** What the list of conversations shows of the last message. */
export const lastLine = (message: RecordOf<'ChatMessage'> | undefined): Patch<'ChatChannel'> => ({
  last_message_id: message?.id ?? null,
  last_message_at: message?.created_date ?? null,
  last_message_sender: message?.sender_id ?? null,
  last_message_preview: message ? shorten(message.body_text ?? '', 200) : null,
  last_media: (message && mediaAlone(message)) ?? null,
  last_attachment_count: message?.attachments?.length ?? 0,
  last_call: message?.call ?? null,
})
