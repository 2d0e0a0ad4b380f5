import { useText } from '#client/crm/messaging/channels/copy.ts'
import { openConnections } from '#client/crm/messaging/channels/openChannels.ts'
import { RiridaSettings } from '#client/ui/icons/RiridaSettings.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import type { ChatChannel } from '#common/crm/messaging/conversations/records.ts'

/** Opens where customers write on a channel, beside the title of its chats. */
export default function ChatConnections({ channel }: { channel: ChatChannel }) {
  const t = useText()
  return (
    <RiridaIconButton label={t('Connections')} onClick={() => openConnections({ channel })}>
      <RiridaSettings size={16} />
    </RiridaIconButton>
  )
}
