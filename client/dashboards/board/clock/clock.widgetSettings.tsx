import { cityLabel } from '#client/account/shared/cityNames.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { ClockFaceChoice } from '#client/dashboards/board/clock/ClockFaceChoice.tsx'
import { useClocks } from '#client/dashboards/board/clock/useClocks.ts'
import { useText } from '#client/dashboards/board/copy.ts'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { TimeZonePicker } from '#client/ui/pickers/TimeZonePicker.tsx'
import type { WidgetSettingsProps } from '#client/ui/widgets/WidgetSettingsProps.ts'
import { listTimeZones } from '#common/core/text/timeZones.ts'
import { MOST_CLOCKS } from '#common/dashboards/simple/limits.ts'
import { CLOCK_FACES, type WidgetClock } from '#common/dashboards/simple/widgets.ts'

const offered = ['Europe/London', 'Asia/Tokyo', 'Asia/Dubai']

/** Which clocks a widget has, one to eight, and how each looks. */
export default function ClockSettings({ widget, onChange }: WidgetSettingsProps) {
  const t = useText()
  const { language } = useLanguage()
  const clocks = useClocks(widget)
  const change = (at: number, patch: Partial<WidgetClock>) =>
    onChange({ clocks: clocks.map((clock, index) => (index === at ? { ...clock, ...patch } : clock)) })

  function add() {
    const isUsed = (zone: string) => clocks.some(clock => clock.zone === zone)
    const zone = [...offered, ...listTimeZones()].find(each => !isUsed(each))
    if (zone) onChange({ clocks: [...clocks, { zone, face: CLOCK_FACES[clocks.length % CLOCK_FACES.length]! }] })
  }

  return (
    <section aria-label={t('Clocks')} className="flex flex-col gap-lg">
      {clocks.map(({ zone, face }, at) => {
        const city = cityLabel(zone, language)
        const others = clocks.filter(clock => clock.zone !== zone).map(clock => clock.zone)
        return (
          <fieldset key={zone} className="flex flex-col gap-sm">
            <legend className="sr-only">{city}</legend>
            <div className="flex items-end gap-sm">
              <FormField label={city} className="min-w-0 flex-1">
                <TimeZonePicker value={zone} without={others} onChange={next => change(at, { zone: next })} />
              </FormField>
              <RiridaIconButton
                label={t('Remove · {0}', city)}
                disabled={clocks.length === 1}
                onClick={() => onChange({ clocks: clocks.filter(clock => clock.zone !== zone) })}
              >
                <RiridaClose size={16} />
              </RiridaIconButton>
            </div>
            <ClockFaceChoice value={face} onChange={next => change(at, { face: next })} />
          </fieldset>
        )
      })}
      {clocks.length < MOST_CLOCKS && (
        <Button type="button" variant="outline" className="self-start" onClick={add}>
          <RiridaPlus size={16} />
          {t('Add clock')}
        </Button>
      )}
    </section>
  )
}
