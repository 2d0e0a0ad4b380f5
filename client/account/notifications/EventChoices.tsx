import './EventChoices.css'
import type { ComponentProps } from 'react'
import { useText } from '#client/account/notifications/copy.ts'
import { channelLabels, eventLabels } from '#client/account/notifications/labels.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import {
  type NotificationDeliverySettings,
  NOTIFICATION_CHANNELS,
  NOTIFICATION_EVENTS,
} from '#common/notifications/settings.ts'

interface EventChoicesProps {
  settings: NotificationDeliverySettings
  edit: (change: Pick<NotificationDeliverySettings, 'events'>) => void
}

/** Which event is told in which way. */
export function EventChoices({ settings, edit }: EventChoicesProps) {
  const t = useText()
  const { enabled, channels, events } = settings
  const labels = channelLabels()
  return (
    <table className="event-choices">
      <thead>
        <tr>
          <th scope="col">
            <span className="sr-only">{t('Customize by event')}</span>
          </th>
          {NOTIFICATION_CHANNELS.map(channel => (
            <th key={channel} scope="col">
              {t(labels[channel])}
            </th>
          ))}
        </tr>
      </thead>
      <tbody>
        {NOTIFICATION_EVENTS.map(event => (
          <tr key={event}>
            <th scope="row">{t(eventLabels[event])}</th>
            {NOTIFICATION_CHANNELS.map(channel => (
              <td key={channel}>
                <Cell
                  label={`${t(eventLabels[event])}, ${t(labels[channel])}`}
                  disabled={!enabled || !channels[channel]}
                  checked={events[event][channel]}
                  onCheckedChange={isOn =>
                    edit({ events: { ...events, [event]: { ...events[event], [channel]: isOn } } })
                  }
                />
              </td>
            ))}
          </tr>
        ))}
      </tbody>
    </table>
  )
}

/** The whole cell ticks the box. */
const Cell = ({ label, ...props }: ComponentProps<typeof Checkbox> & { label: string }) => (
  <Checkbox {...props}>
    <span className="sr-only">{label}</span>
  </Checkbox>
)
