import { z } from 'zod'
import { MOST_CHARACTERS } from '#common/chat/checkLength.ts'
import type * as functions from '#common/chat/functions.ts'
import { attachments, text, writesThere } from '#server/chat/inputs.ts'
import {
  cancelMessage,
  scheduleMessage,
  sendMessageNow,
  sendScheduled,
  serveScheduled,
} from '#server/chat/scheduled/scheduleMessage.ts'
import { signedIn } from '#server/core/access.ts'
import type { Registry } from '#server/core/feature.ts'
import { id, revision } from '#server/core/inputs.ts'
import { tryAgainLater } from '#server/core/jobs/tryAgainLater.ts'

/** Messages that wait for their time. */
export function serveScheduling(f: Registry<typeof functions>) {
  f.record('ScheduledMessage', {
    fields: {
      channel_id: id,
      client_request_id: id,
      body_rich: z.string(),
      parent_message_id: text,
      reply_to_message_id: text,
      reply_quote_text: text,
      attachments: attachments.optional(),
      send_at: z.iso.datetime(),
      after_focus_of: text,
      status: z.enum(['PENDING', 'UNAVAILABLE', 'EXPIRED']),
    },
    home: 'account',
    parent: { ChatChannel: 'channel_id' },
    write: 'SYSTEM',
    skipsTrash: true,
  })
  f.job(sendScheduled, serveScheduled, tryAgainLater(sendScheduled))
  f.function(
    'scheduleMessage',
    {
      input: {
        channelId: id,
        requestId: id,
        sendAt: z.iso.datetime(),
        afterFocusOf: z.string().trim().toLowerCase().max(300).optional(),
        editId: id.optional(),
        payload: z.object({
          bodyRich: z.string().max(MOST_CHARACTERS),
          parentMessageId: id.optional(),
          replyToMessageId: id.optional(),
          quoteText: z.string().max(1024).optional(),
          attachments: attachments.optional(),
          revision,
        }),
      },
      access: writesThere,
    },
    scheduleMessage,
  )
  f.function('sendMessageNow', { input: { channelId: id, requestId: id }, access: writesThere }, sendMessageNow)
  f.function('cancelMessage', { input: { messageId: id }, access: signedIn }, cancelMessage)
}
