import { useLanguage } from '#client/core/text/useLanguage.ts'
import { updateChannelNotificationPreference } from '#client/inbox/shared/channelNotifications.ts'
import { useText } from '#client/inbox/shared/copy.ts'
import { SidebarActionSubMenu } from '#client/shell/shared/SidebarActionMenu.tsx'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { RiridaNotifications } from '#client/ui/icons/RiridaNotifications.ts'
import {
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuSub,
  DropdownMenuSubTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import { type AttentionFields, type NotificationMode, notificationModeOf } from '#common/chat/badges.ts'

/** The part of a conversation's menu in which people say of which messages they want to hear. */
export function NotificationChoice({ channel }: { channel: AttentionFields & { id: string } }) {
  const t = useText()
  const { language } = useLanguage()
  const { confirm } = useAppDialogs()
  const choose = (mode: NotificationMode) =>
    attempt(
      async () => {
        const saved = await updateChannelNotificationPreference({ channelId: channel.id, mode, confirm, language })
        if (saved) toast({ title: t('Notification preference saved.') })
      },
      { failed: t('Could not save notification preference') },
    )
  return (
    <DropdownMenuSub>
      <DropdownMenuSubTrigger>
        <RiridaNotifications size={16} />
        {t('Notifications')}
      </DropdownMenuSubTrigger>
      <SidebarActionSubMenu>
        <DropdownMenuRadioGroup
          value={notificationModeOf(channel)}
          onValueChange={mode => void choose(mode as NotificationMode)}
        >
          <DropdownMenuRadioItem value="all">{t('All messages')}</DropdownMenuRadioItem>
          <DropdownMenuRadioItem value="mentions">{t('Mentions only')}</DropdownMenuRadioItem>
          <DropdownMenuRadioItem value="none">{t('Nothing')}</DropdownMenuRadioItem>
        </DropdownMenuRadioGroup>
      </SidebarActionSubMenu>
    </DropdownMenuSub>
  )
}
