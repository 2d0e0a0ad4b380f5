import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useFieldAccess } from '#client/crm/foundation/shared/useClosedFields.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useCrmToday } from '#client/crm/foundation/shared/useCrmToday.ts'
import { useRecordDates } from '#client/crm/records/shared/useRecordDates.ts'
import { useText } from '#client/crm/work/copy.ts'
import { recordStatusLabel } from '#common/crm/records/recordLabels.ts'
import type { WorkItem } from '#common/crm/work/myWork.ts'

/** Says in a few words why something is to be done. */
export function useWorkReason() {
  const t = useText()
  const { isHidden } = useFieldAccess()
  const today = useCrmToday()
  const { language } = useLanguage()
  const { ago } = useCrmFormatters()
  const { day } = useRecordDates()
  return ({ reason, record, since }: WorkItem) => {
    const { created_date, priority, status } = record
    if (reason === 'overdue') return t('Expected close {0}', day(since))
    if (reason === 'closing') return since === today ? t('Closes today') : t('Closes {0}', day(since))
    if (reason === 'promised') return t('Due {0}', ago(since))
    if (reason === 'new') return t('New lead')
    const age = ago(created_date)
    if (reason === 'priority') return t('{0}, {1}', recordStatusLabel(priority!, language), age)
    if (reason === 'undated' && !isHidden('expected_close')) return t('No expected close')
    return reason === 'open' || reason === 'undated' ? t('Opened {0}', age) : recordStatusLabel(status, language)
  }
}
