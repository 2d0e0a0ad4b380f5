import { useText } from '#client/focus/copy.ts'
import { WholeNumberInput } from '#client/ui/editors/WholeNumberInput.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { SegmentedControl } from '#client/ui/kit/SegmentedControl.tsx'
import type { FocusSession } from '#common/focus/focusRules.ts'
import { MOST_MINUTES } from '#common/focus/focusState.ts'

const usual = [25, 50, 60] as const

export interface Duration {
  choice: `${(typeof usual)[number]}` | 'custom' | 'forever'
  /** Null: without an end. Nothing while what was typed is no length. */
  minutes: number | null | undefined
  typed: string
}

/** How long a session takes, or null if it has no end. */
export const minutesOf = ({ startedAt, endsAt }: FocusSession) =>
  endsAt ? Math.min(Math.max(Math.round((Date.parse(endsAt) - Date.parse(startedAt)) / 60_000), 1), MOST_MINUTES) : null

export const toDuration = (minutes: number | null): Duration => {
  if (!minutes) return { choice: 'forever', minutes: null, typed: '' }
  const known = usual.find(each => each === minutes)
  return { choice: known ? `${known}` : 'custom', minutes, typed: String(minutes) }
}

function readMinutes(typed: string) {
  const minutes = Number(typed)
  return Number.isInteger(minutes) && minutes >= 1 && minutes <= MOST_MINUTES ? minutes : undefined
}

interface FocusDurationProps {
  value: Duration
  onChange: (duration: Duration) => void
}

export function FocusDuration({ value: { choice, typed }, onChange }: FocusDurationProps) {
  const t = useText()
  return (
    <>
      <div>
        <span className="rd-label">{t('How long')}</span>
        <SegmentedControl
          ariaLabel={t('How long')}
          value={choice}
          options={[
            ...usual.map(minutes => ({ value: `${minutes}` as const, label: t('{0} min', minutes) })),
            { value: 'custom', label: t('Other') },
            { value: 'forever', label: t('No end') },
          ]}
          onValueChange={choice => {
            const text = choice === 'custom' ? typed || '90' : choice
            onChange(
              choice === 'forever'
                ? { choice, minutes: null, typed }
                : { choice, minutes: readMinutes(text), typed: text },
            )
          }}
        />
      </div>
      {choice === 'custom' && (
        <FormField label={t('Minutes')} className="w-[96px]">
          <WholeNumberInput
            isField
            max={MOST_MINUTES}
            value={typed ? Number(typed) : null}
            onChange={minutes =>
              onChange({ choice, minutes: minutes || undefined, typed: minutes ? `${minutes}` : '' })
            }
          />
        </FormField>
      )}
    </>
  )
}
