import { dispatchAppEvent } from '#client/core/data/changes.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import { textIn } from '#client/inbox/shared/copy.ts'
import '#client/ui/frame/shellEvents.ts'
import type { AppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import type { Language } from '#common/core/text/language.ts'
import * as functions from '#common/notifications/functions.ts'
import type { NotificationChannel } from '#common/notifications/settings.ts'

const { saveChatNotificationPreference } = callable(functions)

const labels = { inApp: 'In app', push: 'Device push', email: 'Email', sms: 'SMS' } as const

function question(language: Language, channels: NotificationChannel[], isSection = false) {
  const t = textIn(language)
  const names = channels.map(channel => t(labels[channel])).join(language === 'fa' ? '، ' : ', ')
  const scope = t(isSection ? 'this section and its conversations' : 'this conversation')
  return {
    title: t('Turn on a notification exception?'),
    description: t(
      'Global settings have disabled {0} notifications for {1}. Turn them on for {1}? You can manage exceptions in notification settings. Quiet hours and Focus still apply.',
      names,
      scope,
    ),
    confirmLabel: t('Turn on exception'),
    cancelLabel: t('Cancel'),
  }
}

interface Update extends functions.ChatNotificationChange {
  /** Asks the person, as `useAppDialogs` does. */
  confirm?: AppDialogs['confirm']
  language?: Language
}

/**
 * Saves what the person wants to hear of a conversation. If they have turned off chat messages altogether, they are asked
 * whether this one is to be an exception; when they do not want that, nothing is saved and the answer is null.
 */
export async function updateChannelNotificationPreference({ confirm, language = 'en', ...change }: Update) {
  let answer = await saveChatNotificationPreference(change)
  if (answer.confirmationRequired) {
    if (!(await confirm?.(question(language, answer.channels ?? [], answer.isSection)))) return null
    answer = await saveChatNotificationPreference({ ...change, confirmGlobalOverride: true })
  }
  const { preference, affectedChannelIds = [change.channelId] } = answer
  if (!preference) return null
  dispatchAppEvent('ririda:chat-notification-preference-changed', {
    workspaceId: preference.workspace_id ?? '',
    channelId: change.channelId,
    channelIds: affectedChannelIds,
    mode: preference.effective_mode,
  })
  return preference
}
