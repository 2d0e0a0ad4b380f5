import { useState } from 'react'
import { useMinute } from '#client/core/text/clock.ts'
import { useText } from '#client/crm/messaging/campaigns/copy.ts'
import { DayField } from '#client/ui/editors/DayField.tsx'
import { TimeInput } from '#client/ui/editors/TimeField.tsx'
import { Radio, RadioGroup } from '#client/ui/kit/RadioGroup.tsx'
import { SegmentedControl } from '#client/ui/kit/SegmentedControl.tsx'
import { campaignScheduleChoices, clockIn } from '#common/core/text/timeZones.ts'

interface ScheduleFieldsProps {
  timeZone: string
  /** An instant, nothing for now, or null while none is chosen. */
  onChange: (instant: string | null | undefined) => void
}

/** When a campaign leaves. Where the clocks go back, an hour is there twice. */
export function ScheduleFields({ timeZone, onChange }: ScheduleFieldsProps) {
  const t = useText()
  const [when, setWhen] = useState<'now' | 'later'>('now')
  const [day, setDay] = useState(() => clockIn(timeZone, new Date(Date.now() + 24 * 3_600_000)).day)
  const [time, setTime] = useState('09:00')
  const [second, setSecond] = useState(false)
  const choices = campaignScheduleChoices(`${day}T${time}`, timeZone)
  const chosen = choices[second ? 1 : 0] ?? choices[0]
  const now = useMinute() * 60_000
  const isPast = !!chosen && Date.parse(chosen.instant) < now
  function choose(next: { when?: 'now' | 'later'; day?: string; time?: string; second?: boolean }) {
    const all = { when, day, time, second, ...next }
    setWhen(all.when)
    setDay(all.day)
    setTime(all.time)
    setSecond(all.second)
    const found = campaignScheduleChoices(`${all.day}T${all.time}`, timeZone)
    const instant = (found[all.second ? 1 : 0] ?? found[0])?.instant
    onChange(all.when === 'now' ? undefined : instant && Date.parse(instant) > Date.now() ? instant : null)
  }
  return (
    <div className="grid gap-md">
      <SegmentedControl
        ariaLabel={t('When it is sent')}
        value={when}
        onValueChange={when => choose({ when })}
        options={[
          { value: 'now', label: t('Now') },
          { value: 'later', label: t('Later') },
        ]}
      />
      {when === 'later' && (
        <>
          <div className="flex items-end gap-sm">
            <DayField label={t('Day')} value={day} onChange={day => choose({ day: day ?? '' })} />
            <TimeInput className="w-[96px]" aria-label={t('Time')} value={time} onChange={time => choose({ time })} />
          </div>
          <p className="type-caption text-muted">
            <bdi dir="ltr">{timeZone}</bdi>
          </p>
          {choices.length > 1 && (
            <RadioGroup
              aria-label={t('The clocks go back, so this time comes twice')}
              value={second ? '1' : '0'}
              onValueChange={at => choose({ second: at === '1' })}
            >
              {choices.map(({ instant, label }, at) => (
                <Radio key={instant} value={String(at)}>
                  <bdi dir="ltr">{label}</bdi>
                </Radio>
              ))}
            </RadioGroup>
          )}
          {!choices.length && (
            <p className="type-caption text-danger">{t('The clocks go forward, so there is no such time.')}</p>
          )}
          {isPast && <p className="type-caption text-danger">{t('This is over already.')}</p>}
        </>
      )}
    </div>
  )
}
