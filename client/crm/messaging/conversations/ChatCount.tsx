import { useRecords } from '#client/core/data/useRecords.ts'
import { SidebarRowCount } from '#client/ui/sidebar/SidebarRow.tsx'
import { CHAT_CHANNELS, type ChatChannel } from '#common/crm/messaging/conversations/records.ts'

/** How many wait for an answer on a channel. All channels are counted together. */
function ChatCount({ channel }: { channel: ChatChannel }) {
  const { counts } = useRecords('CrmConversation', {
    query: { channel: [...CHAT_CHANNELS], is_waiting: true, is_hidden: null },
    countBy: 'channel',
    limit: 1,
  })
  return <SidebarRowCount count={counts?.[channel] || null} />
}

export const WebsiteCount = () => <ChatCount channel="WEBSITE" />
export const WhatsAppCount = () => <ChatCount channel="WHATSAPP" />
export const TelegramCount = () => <ChatCount channel="TELEGRAM" />
export const BaleCount = () => <ChatCount channel="BALE" />
