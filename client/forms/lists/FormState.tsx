import { useText } from '#client/forms/lists/copy.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Whether people can fill it in. */
export function FormState({ form: { status, is_archived } }: { form: RecordOf<'Form'> }) {
  const t = useText()
  const isOpen = status === 'PUBLISHED' && !is_archived
  return (
    <span className={`form-state rd-tone-${isOpen ? 'success' : 'neutral'}`} data-open={isOpen || undefined}>
      {is_archived ? t('Archived') : isOpen ? t('Published') : t('Draft')}
    </span>
  )
}
