import { textIn } from '#client/chat/copy.ts'
import { chatUrl } from '#client/chat/shared/openConversation.ts'
import { entityClient } from '#client/core/data/entityClient.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'

/** Leads to the message that another one passes on, if the person may read it where it was written. */
export const openSharedMessage = (id: string, go: (address: string) => unknown) =>
  attempt(
    async () => {
      const { channel_id, parent_message_id } = await entityClient.get('ChatMessage', id, { __fresh: true })
      go(chatUrl({ channel: channel_id, thread: parent_message_id ?? undefined, message: id }))
    },
    { failed: textIn()('Original message unavailable') },
  )
