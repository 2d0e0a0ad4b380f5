import { useLanguage } from '#client/core/text/useLanguage.ts'
import { updateChannelNotificationPreference } from '#client/inbox/shared/channelNotifications.ts'
import { useText } from '#client/inbox/shared/copy.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import { type AttentionFields, type NotificationMode, notificationModeOf } from '#common/chat/badges.ts'

interface Muted {
  id: string
  unmuted_mode?: NotificationMode | null
}

/** Of which messages of a conversation the person wants to hear, and how they change that. */
export function useNotificationMode(channel: AttentionFields & Muted) {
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
  const mode = notificationModeOf(channel)
  const { unmuted_mode, default_notification_mode: usual } = channel
  /** Whoever had wanted to hear of mentions alone does so again. */
  const before = unmuted_mode === 'none' ? null : unmuted_mode // it was muted before its section
  const unmuted = before ?? (usual === 'mentions' ? usual : 'all')
  return { mode, choose, toggleMute: () => choose(mode === 'none' ? unmuted : 'none') }
}
