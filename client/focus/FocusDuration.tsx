import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/focus/copy.ts'
import { WholeNumberInput } from '#client/ui/editors/WholeNumberInput.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { SegmentedControl } from '#client/ui/kit/SegmentedControl.tsx'
import { sayShortly } from '#common/core/text/durations.ts'
import type { FocusSession } from '#common/focus/focusRules.ts'
import { MOST_MINUTES } from '#common/focus/focusState.ts'

const usual = [25, 50, 60]

export interface Duration {
  /** Null: without an end. Nothing while what was typed is no length. */
  minutes: number | null | undefined
  /** It is typed, and stays so also while it is one of the usual ones. */
  isTyped: boolean
}

/** How long a session takes, or null if it has no end. */
export const minutesOf = ({ startedAt, endsAt }: FocusSession) =>
  endsAt ? Math.min(Math.max(Math.round((Date.parse(endsAt) - Date.parse(startedAt)) / 60_000), 1), MOST_MINUTES) : null

export const toDuration = (minutes: number | null): Duration => ({
  minutes,
  isTyped: minutes !== null && !usual.includes(minutes),
})

interface FocusDurationProps {
  value: Duration
  onChange: (duration: Duration) => void
}

export function FocusDuration({ value: { minutes, isTyped }, onChange }: FocusDurationProps) {
  const t = useText()
  const { language } = useLanguage()
  return (
    <>
      <div>
        <span className="rd-label">{t('How long')}</span>
        <SegmentedControl
          ariaLabel={t('How long')}
          value={isTyped ? 'other' : String(minutes ?? 'forever')}
          options={[
            ...usual.map(each => ({ value: String(each), label: sayShortly(each, language) })),
            { value: 'other', label: t('Other') },
            { value: 'forever', label: t('No end') },
          ]}
          onValueChange={choice =>
            onChange(
              choice === 'other'
                ? { minutes: minutes ?? 90, isTyped: true }
                : toDuration(choice === 'forever' ? null : Number(choice)),
            )
          }
        />
      </div>
      {isTyped && (
        <FormField label={t('Minutes')} className="w-[96px]">
          <WholeNumberInput
            isField
            max={MOST_MINUTES}
            value={minutes ?? null}
            onChange={minutes => onChange({ minutes: minutes || undefined, isTyped: true })}
          />
        </FormField>
      )}
    </>
  )
}
