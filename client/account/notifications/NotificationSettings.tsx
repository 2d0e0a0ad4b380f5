import { useState } from 'react'
import { useNavigate } from 'react-router'
import { ChannelRow } from '#client/account/notifications/ChannelRow.tsx'
import { ChatNotificationExceptions } from '#client/account/notifications/ChatNotificationExceptions.tsx'
import { useText } from '#client/account/notifications/copy.ts'
import { DeviceCalls } from '#client/account/notifications/DeviceCalls.tsx'
import { EventChoices } from '#client/account/notifications/EventChoices.tsx'
import { FocusSettings } from '#client/account/notifications/FocusSettings.tsx'
import { Schedule } from '#client/account/notifications/Schedule.tsx'
import { useChannelTest } from '#client/account/notifications/useChannelTest.ts'
import { useNotificationSettings } from '#client/account/notifications/useNotificationSettings.ts'
import { SmsPhoneVerificationDialog } from '#client/account/security/SmsPhoneVerificationDialog.tsx'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { RiridaClock } from '#client/ui/icons/RiridaClock.ts'
import { RiridaNotifications } from '#client/ui/icons/RiridaNotifications.ts'
import { RiridaPlainTasks } from '#client/ui/icons/RiridaPlainTasks.ts'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Switch } from '#client/ui/kit/Switch.tsx'
import { PageLoader } from '#client/ui/loaders/PageLoader.tsx'
import { SettingsPanel } from '#client/ui/settings/SettingsPanel.tsx'
import { SettingsSaveBar } from '#client/ui/settings/SettingsSaveBar.tsx'
import { NOTIFICATION_CHANNELS } from '#common/notifications/settings.ts'

/** What people want to hear from all their workspaces, in which ways and when. */
export default function NotificationSettings() {
  const t = useText()
  const navigate = useNavigate()
  const { answer, settings, edit, undo, save, reload, ...state } = useNotificationSettings()
  const { testing, sendChannelTest } = useChannelTest(reload)
  const [isVerifying, setIsVerifying] = useState(false)
  if (!answer || !settings) {
    if (!state.loadError) return <PageLoader message={t('Loading notification settings...')} />
    return <ErrorNotice error={state.loadError} className="mt-xl" onRetry={reload} />
  }

  const { enabled, channels } = settings
  const goToSecurity = () => navigate(createPageUrl('Settings', { section: 'security' }))
  return (
    <>
      <SettingsPanel
        icon={RiridaNotifications}
        title={t('Delivery channels')}
        description={t('Manage notifications from all your workspaces.')}
        control={
          <Switch checked={enabled} onCheckedChange={enabled => edit({ enabled })}>
            {t(enabled ? 'Enabled' : 'Disabled')}
          </Switch>
        }
      >
        {NOTIFICATION_CHANNELS.map(channel => (
          <ChannelRow
            key={channel}
            channel={channel}
            answer={answer}
            settings={settings}
            toggle={isOn => edit({ channels: { ...channels, [channel]: isOn } })}
            testing={testing}
            test={() => sendChannelTest(channel)}
            verify={channel === 'sms' ? () => setIsVerifying(true) : goToSecurity}
          />
        ))}
      </SettingsPanel>
      <SettingsPanel
        icon={RiridaPlainTasks}
        title={t('Customize by event')}
        description={t(
          'Turn on a delivery channel, then choose its events. Chat alerts also follow each conversation’s settings.',
        )}
      >
        <EventChoices settings={settings} edit={edit} />
      </SettingsPanel>
      <SettingsPanel
        icon={RiridaClock}
        title={t('Schedule and quiet hours')}
        description={t('Non-urgent delivery is held during this window.')}
      >
        <Schedule settings={settings} edit={edit} />
      </SettingsPanel>
      <DeviceCalls />
      <FocusSettings />
      <ChatNotificationExceptions settings={settings} hasChanges={state.hasChanges} />
      <SmsPhoneVerificationDialog
        open={isVerifying}
        onOpenChange={setIsVerifying}
        initialPhone={answer.destinations.phone}
        onVerified={() => {
          toast({
            title: t('Mobile number verified'),
            description: t('To receive SMS notifications, turn on SMS and save your settings.'),
          })
          return reload()
        }}
      />
      {state.hasChanges && (
        <SettingsSaveBar
          label={t('Save notifications')}
          save={save}
          undo={undo}
          isSaving={state.isSaving}
          failure={state.failure}
        />
      )}
    </>
  )
}
