import { useDates } from '#client/core/text/useDates.ts'
import { useText } from '#client/focus/shared/copy.ts'
import type { RunningFocus } from '#common/focus/focusState.ts'

const DAY_MS = 24 * 3_600_000

/** Says until when it stays quiet. */
export function useQuietText() {
  const t = useText()
  const { formatDate } = useDates()
  return ({ endsAt }: Pick<RunningFocus, 'endsAt'>) => {
    if (!endsAt) return t('Quiet until you end it')
    const isFar = Date.parse(endsAt) - Date.now() > DAY_MS / 2
    return t(
      'Quiet until {0}',
      formatDate(endsAt, { ...(isFar && { weekday: 'short' }), hour: 'numeric', minute: '2-digit' }),
    )
  }
}
