import { z } from 'zod'
import type * as functions from '#common/chat/functions.ts'
import { email, inChannel } from '#server/chat/inputs.ts'
import { searchMessages } from '#server/chat/search/searchMessages.ts'
import type { Registry } from '#server/core/feature.ts'
import { id, timeZone } from '#server/core/inputs.ts'

export function serveSearch(f: Registry<typeof functions>) {
  f.function(
    'searchChatMessages',
    {
      input: {
        channelId: id,
        query: z.string().max(200).optional(),
        sender: email.optional(),
        has: z.enum(['file', 'link', 'voice']).optional(),
        since: z.iso.datetime().optional(),
        until: z.iso.datetime().optional(),
        calendarDays: z.literal(true).optional(),
        timeZone: timeZone.optional(),
        cursor: z.string().optional(),
      },
      access: inChannel,
    },
    searchMessages,
  )
}
