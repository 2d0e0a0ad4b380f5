import { ClockFace } from '#client/dashboards/board/clock/ClockFace.tsx'
import { useText } from '#client/dashboards/board/copy.ts'
import { CLOCK_FACES, type WidgetClock } from '#common/dashboards/simple/widgets.ts'

interface ClockFaceChoiceProps {
  value: WidgetClock['face']
  onChange: (face: WidgetClock['face']) => void
}

/** How a clock looks. */
export function ClockFaceChoice({ value, onChange }: ClockFaceChoiceProps) {
  const t = useText()
  const names = { analog: t('Hands'), flip: t('Digits'), dial: t('Day and night') }
  return (
    // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- a fieldset can not stand in a line
    <div role="group" aria-label={t('Clock face')} className="clock-choice">
      {CLOCK_FACES.map(face => (
        <button key={face} type="button" aria-pressed={face === value} onClick={() => onChange(face)}>
          <ClockFace face={face} hour={9} minute={42} />
          {names[face]}
        </button>
      ))}
    </div>
  )
}
