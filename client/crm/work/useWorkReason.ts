import { useToday } from '#client/core/text/clock.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useText } from '#client/crm/work/copy.ts'
import { recordStatusLabel } from '#common/crm/records/recordLabels.ts'
import type { WorkItem } from '#common/crm/work/myWork.ts'

const shortDay = { day: 'numeric', month: 'short' } as const

/** Says in a few words why something is to be done. */
export function useWorkReason() {
  const t = useText()
  const today = useToday()
  const { language } = useLanguage()
  const { formatRelativeTime } = useDates()
  const { dateOnly } = useCrmFormatters()
  return ({ reason, record, since }: WorkItem) => {
    const { expected_close, created_date, priority, status } = record
    if (reason === 'overdue') return t('Expected close {0}', dateOnly(expected_close, shortDay))
    if (reason === 'closing')
      return expected_close === today ? t('Closes today') : t('Closes {0}', dateOnly(expected_close, shortDay))
    if (reason === 'promised') return t('Due {0}', formatRelativeTime(since))
    if (reason === 'new') return t('New lead')
    const age = formatRelativeTime(created_date)
    if (reason === 'priority') return t('{0}, {1}', recordStatusLabel(priority!, language), age)
    if (reason === 'undated') return t('No expected close')
    return reason === 'open' ? t('Opened {0}', age) : recordStatusLabel(status, language)
  }
}
