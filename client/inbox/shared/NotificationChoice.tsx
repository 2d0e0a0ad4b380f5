import { useText } from '#client/inbox/shared/copy.ts'
import { useNotificationMode } from '#client/inbox/shared/useNotificationMode.ts'
import { RiridaNotifications } from '#client/ui/icons/RiridaNotifications.ts'
import {
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuSub,
  DropdownMenuSubTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { SidebarActionSubMenu } from '#client/ui/sidebar/SidebarActionMenu.tsx'
import type { AttentionFields, NotificationMode } from '#common/chat/badges.ts'

/** The part of a conversation's menu in which people say of which messages they want to hear. */
export function NotificationChoice({ channel }: { channel: AttentionFields & { id: string } }) {
  const t = useText()
  const { mode, choose } = useNotificationMode(channel)
  return (
    <DropdownMenuSub>
      <DropdownMenuSubTrigger>
        <RiridaNotifications size={16} />
        {t('Notifications')}
      </DropdownMenuSubTrigger>
      <SidebarActionSubMenu>
        <DropdownMenuRadioGroup value={mode} onValueChange={mode => void choose(mode as NotificationMode)}>
          <DropdownMenuRadioItem value="all">{t('All messages')}</DropdownMenuRadioItem>
          <DropdownMenuRadioItem value="mentions">{t('Mentions only')}</DropdownMenuRadioItem>
          <DropdownMenuRadioItem value="none">{t('Nothing')}</DropdownMenuRadioItem>
        </DropdownMenuRadioGroup>
      </SidebarActionSubMenu>
    </DropdownMenuSub>
  )
}
