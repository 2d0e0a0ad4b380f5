import { useRecords } from '#client/core/data/useRecords.ts'
import { CHAT_CHANNELS } from '#common/crm/messaging/conversations/records.ts'

export const NEW_ON = [...CHAT_CHANNELS, 'SMS'] as const

/** How many people wait for an answer on each channel who have no ticket yet. */
export const useNewChats = () =>
  useRecords('CrmConversation', {
    query: { channel: [...NEW_ON], is_waiting: true, is_hidden: null, record_id: null },
    countBy: 'channel',
    limit: 1,
  }).counts ?? {}
