import { useState, useSyncExternalStore } from 'react'
import { useNavigate } from 'react-router'
import { channelReadiness } from '#client/account/notifications/channelReadiness.ts'
import { useText } from '#client/account/notifications/copy.ts'
import { channelIcons, channelLabels } from '#client/account/notifications/labels.ts'
import { isChannelOn, saveChannel, savedSettings } from '#client/account/notifications/savedSettings.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import {
  notificationPermission,
  onNotificationPermissionChange,
  requestNotificationPermission,
} from '#client/core/notifications/permission.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { NOTIFICATION_CHANNELS, type NotificationChannel } from '#common/notifications/settings.ts'

/** Whoever allows notifications in the browser's own settings comes back to the page. */
function followPermission(listener: () => void) {
  const stop = onNotificationPermissionChange(listener)
  window.addEventListener('focus', listener)
  return () => {
    stop()
    window.removeEventListener('focus', listener)
  }
}

/** The ways in which notifications reach the person, each to be turned on or off at once. None until they are known. */
export function useChannelSwitches() {
  const t = useText()
  const { language } = useLanguage()
  const navigate = useNavigate()
  const { answer, error } = useSyncExternalStore(savedSettings.subscribe, savedSettings.getSnapshot)
  const permission = useSyncExternalStore(followPermission, notificationPermission)
  /** What was chosen and is not saved yet. */
  const [chosen, setChosen] = useState<Partial<Record<NotificationChannel, boolean>>>({})

  async function turn(channel: NotificationChannel, isOn: boolean) {
    if (isOn && channel === 'email' && !answer?.emailVerification.verified)
      return navigate(createPageUrl('Settings', { section: 'security' }))
    setChosen(now => ({ ...now, [channel]: isOn }))
    const save = async () => {
      if (isOn && channel === 'push') {
        if ((await requestNotificationPermission()) !== 'granted')
          throw new Error(t('Enable browser notification permission first.'))
        window.dispatchEvent(new Event('ririda:register-push-device'))
      }
      await saveChannel(channel, isOn)
    }
    await attempt(save, { failed: t('Could not save notification settings') })
    setChosen(now => (now[channel] === isOn ? { ...now, [channel]: undefined } : now))
  }

  const isHere = (channel: NotificationChannel) => channel !== 'push' || permission === 'granted'
  const switches =
    answer &&
    NOTIFICATION_CHANNELS.flatMap(channel => {
      const isOn = isChannelOn(channel, answer.settings) && isHere(channel)
      // A number is given and verified in the settings.
      if (channel === 'sms' && !isOn && !channelReadiness(channel, answer, language).ready) return []
      return {
        channel,
        label: t(channelLabels()[channel]),
        icon: channelIcons[channel],
        isOn: chosen[channel] ?? isOn,
        turn: (isOn: boolean) => void turn(channel, isOn),
      }
    })
  return { switches, error, reload: savedSettings.reload }
}
