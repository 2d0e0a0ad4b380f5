import { useText } from '#client/account/notifications/copy.ts'
import { TimeField } from '#client/ui/editors/TimeField.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { Switch } from '#client/ui/kit/Switch.tsx'
import { TimeZonePicker } from '#client/ui/pickers/TimeZonePicker.tsx'
import { browserTimeZone } from '#common/core/text/timeZones.ts'
import { digests, type NotificationDeliverySettings } from '#common/notifications/settings.ts'

interface ScheduleProps {
  settings: NotificationDeliverySettings
  edit: (change: Partial<NotificationDeliverySettings>) => void
}

const digestLabels = {
  instant: 'Instant',
  hourly: 'Hourly digest',
  daily: 'Daily digest',
  weekly: 'Weekly digest (Monday)',
} as const

/** When notifications may leave the application. */
export function Schedule({ settings: { quietHours, digest, meetingActivitySound }, edit }: ScheduleProps) {
  const t = useText()
  const editQuiet = (change: Partial<typeof quietHours>) => edit({ quietHours: { ...quietHours, ...change } })
  const editDigest = (change: Partial<typeof digest>) => edit({ digest: { ...digest, ...change } })
  const hasTime = digest.frequency === 'daily' || digest.frequency === 'weekly'
  return (
    <div className="grid gap-lg md:grid-cols-2">
      <div className="md:col-span-2">
        <Switch checked={quietHours.enabled} onCheckedChange={enabled => editQuiet({ enabled })}>
          {t('Quiet hours')}
        </Switch>
      </div>
      {quietHours.enabled && (
        <>
          <TimeField label={t('From')} value={quietHours.start} onChange={start => editQuiet({ start })} />
          <TimeField label={t('To')} value={quietHours.end} onChange={end => editQuiet({ end })} isEnd />
        </>
      )}
      <FormField label={t('Time zone')} className="md:col-span-2">
        {/* Whoever has not said where they are is taken to be where their device is. */}
        <TimeZonePicker
          value={quietHours.timeZone || browserTimeZone()}
          onChange={timeZone => editQuiet({ timeZone })}
        />
      </FormField>
      <div className="md:col-span-2">
        <Switch checked={meetingActivitySound} onCheckedChange={isOn => edit({ meetingActivitySound: isOn })}>
          {t('Sounds for messages and raised hands in meetings')}
        </Switch>
      </div>
      <FormField label={t('Email digest')}>
        <Select
          value={digest.frequency}
          onValueChange={frequency => editDigest({ frequency: frequency as typeof digest.frequency })}
        >
          <SelectTrigger>
            <SelectValue />
          </SelectTrigger>
          <SelectContent>
            {digests.map(frequency => (
              <SelectItem key={frequency} value={frequency}>
                {t(digestLabels[frequency])}
              </SelectItem>
            ))}
          </SelectContent>
        </Select>
      </FormField>
      {hasTime && <TimeField label={t('Digest time')} value={digest.time} onChange={time => editDigest({ time })} />}
    </div>
  )
}
