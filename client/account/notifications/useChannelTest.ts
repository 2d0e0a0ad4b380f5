import { useRef, useState } from 'react'
import { useText } from '#client/account/notifications/copy.ts'
import { notificationSettingsService } from '#client/account/notifications/notificationSettingsService.ts'
import { requestNotificationPermission } from '#client/core/notifications/permission.ts'
import { isNativeShell } from '#client/core/session/isNativeShell.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import type { NotificationChannel } from '#common/notifications/settings.ts'

/** Lets people try whether notifications arrive, in one way after the other. */
export function useChannelTest(reload: () => Promise<void>) {
  const t = useText()
  const { language } = useLanguage()
  const [testing, setTesting] = useState<NotificationChannel>()
  const last = useRef<ReturnType<typeof toast>>(undefined)

  const outcomes = {
    inApp: { title: t('Test added to your notification Inbox.') },
    email: {
      title: t('Test email accepted'),
      description: t('The mail server accepted the test message. Check your account inbox and spam folder.'),
    },
    sms: {
      title: t('Test SMS accepted'),
      description: t('The SMS provider accepted the test message. Check your verified phone.'),
    },
    push: { title: t('Test accepted by the provider. Check this device for the notification.') },
  }

  async function sendChannelTest(channel: NotificationChannel) {
    if (testing) return
    last.current?.dismiss()
    setTesting(channel)
    try {
      if (channel === 'push' && (await requestNotificationPermission()) !== 'granted') {
        const where = isNativeShell()
          ? 'Enable Ririda notifications in device Settings.'
          : 'Enable browser notification permission first.'
        throw new Error(t(where))
      }
      await notificationSettingsService.sendTest(channel, language)
      last.current = toast(outcomes[channel])
      await reload()
    } catch (error) {
      const description = localizeUiError(error)
      last.current = toast({ variant: 'destructive', title: t('Test delivery failed'), description })
      reload().catch(() => {}) // the last send to this device has failed too
    } finally {
      setTesting(undefined)
    }
  }
  return { testing, sendChannelTest }
}
