import type { RecordOf } from '#common/core/records.ts'

type Message = Pick<RecordOf<'ChatMessage'>, 'id' | 'channel_id' | 'parent_message_id'>

/** Where a message opens: in its conversation, or in the thread of which it is a part. */
export const messageAddress = ({ id, channel_id: channel, parent_message_id: thread }: Message) =>
  `/Chat?${new URLSearchParams({ channel, ...(thread && { thread }), message: id }).toString()}`
