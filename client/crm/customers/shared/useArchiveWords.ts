import { useRecord } from '#client/core/data/useRecord.ts'
import { useText } from '#client/crm/customers/copy.ts'

/** Says that a customer is in the archive, by the id of any of their profiles: nothing new begins for them there. Nothing, if they are not. */
export function useArchiveWords(id: string) {
  const t = useText()
  const { record } = useRecord('CrmCustomer', id)
  const { record: canonical = record } = useRecord('CrmCustomer', record?.canonical_id ?? undefined)
  return canonical?.archived_at ? t('This customer is archived. Restore them first.') : undefined
}
