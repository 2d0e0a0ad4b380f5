import './compose.css'
import { useState } from 'react'
import { useText } from '#client/email/shared/compose/copy.ts'
import { DayField } from '#client/ui/editors/DayField.tsx'
import { TimeField } from '#client/ui/editors/TimeField.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Radio, RadioGroup } from '#client/ui/kit/RadioGroup.tsx'
import { TimeZonePicker } from '#client/ui/pickers/TimeZonePicker.tsx'
import type { EmailDelivery } from '#common/email/compose/content.ts'
import { formatZonedDateTimeInput, readZonedDateTimeInput } from '#common/email/compose/formatZonedDateTimeInput.ts'
import { UNDO_SECONDS } from '#common/email/setup/records.ts'

interface EmailDeliveryOptionsProps {
  /** Without it the mail goes out at once. */
  delivery?: EmailDelivery | null
  /** For a time that names no zone of its own. */
  timeZone?: string
  onChange: (delivery: EmailDelivery) => void
}

const HOUR_MS = 3_600_000

/** When a mail goes out: after some seconds in which it can be taken back, or at a chosen time. */
export function EmailDeliveryOptions({ delivery, timeZone = 'UTC', onChange }: EmailDeliveryOptionsProps) {
  const t = useText()
  const [isWrong, setIsWrong] = useState(false)
  const isScheduled = delivery?.mode === 'SCHEDULED'
  const zone = isScheduled ? delivery.timeZone : timeZone
  const due = isScheduled ? formatZonedDateTimeInput(delivery.at, zone) : ''
  const [day = '', time = ''] = due.split('T')

  function choose(mode: string) {
    setIsWrong(false)
    if (mode === 'NOW') onChange({ mode, undoSeconds: 5 })
    else onChange({ mode: 'SCHEDULED', at: new Date(Date.now() + HOUR_MS).toISOString(), timeZone: zone })
  }
  /** The clock stays as it is when only the zone changes. */
  function schedule(local: string, timeZone = zone) {
    const at = readZonedDateTimeInput(local, timeZone)
    setIsWrong(!at)
    if (at) onChange({ mode: 'SCHEDULED', at, timeZone })
  }
  return (
    <section aria-label={t('Email delivery options')} className="mail-delivery">
      <RadioGroup
        aria-label={t('Send timing')}
        value={isScheduled ? 'SCHEDULED' : 'NOW'}
        onValueChange={choose}
        className="grid gap-sm"
      >
        <Radio value="NOW">{t('Send after review')}</Radio>
        <Radio value="SCHEDULED">{t('Schedule send')}</Radio>
      </RadioGroup>
      {isScheduled ? (
        <>
          <div className="mail-due">
            <DayField
              label={t('Scheduled date and time')}
              required
              value={day}
              onChange={day => schedule(`${day}T${time}`)}
            />
            <TimeField label={t('Time')} value={time} onChange={time => schedule(`${day}T${time}`)} />
          </div>
          <FormField label={t('Schedule time zone')}>
            <TimeZonePicker value={zone} onChange={zone => schedule(due, zone)} />
          </FormField>
        </>
      ) : (
        <ChoiceField
          label={t('Undo send window')}
          value={String(delivery?.undoSeconds ?? 0)}
          onChange={seconds => onChange({ mode: 'NOW', undoSeconds: Number(seconds) })}
          options={UNDO_SECONDS.map(seconds => [String(seconds), seconds ? t('{0} seconds', seconds) : t('No delay')])}
        />
      )}
      {isWrong && <Notice tone="danger">{t('Choose a valid date and time in this time zone.')}</Notice>}
      <small>
        {t(
          'You can cancel queued mail before submission starts. Scheduled mail needs the server to be running at its due time.',
        )}
      </small>
    </section>
  )
}
