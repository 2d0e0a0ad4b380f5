import './compose.css'
import { useState } from 'react'
import { useText } from '#client/email/shared/compose/copy.ts'
import { ZonedTimeFields } from '#client/email/shared/compose/ZonedTimeFields.tsx'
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

  function choose(mode: string) {
    setIsWrong(false)
    if (mode === 'NOW') onChange({ mode, undoSeconds: 5 })
    else onChange({ mode: 'SCHEDULED', at: new Date(Date.now() + HOUR_MS).toISOString(), timeZone: zone })
  }
  function schedule(at: string | undefined, timeZone = zone) {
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
          <ZonedTimeFields
            label={t('Scheduled date and time')}
            value={delivery.at}
            timeZone={zone}
            onChange={schedule}
          />
          <FormField label={t('Schedule time zone')}>
            {/* The clock stays as it is when only the zone changes. */}
            <TimeZonePicker
              value={zone}
              at={delivery.at}
              onChange={next => schedule(readZonedDateTimeInput(due, next), next)}
            />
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
