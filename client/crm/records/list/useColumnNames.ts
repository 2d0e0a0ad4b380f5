import { useText } from '#client/crm/records/list/copy.ts'
import type { RecordColumn } from '#common/crm/records/list/records.ts'
import type { CrmRecordKind } from '#common/crm/records/records.ts'

export function useColumnNames(kind: CrmRecordKind): Record<RecordColumn | 'title', string> {
  const t = useText()
  return {
    title: t('Title'),
    customer: t('Customer'),
    status: kind === 'DEAL' ? t('Stage') : t('Status'),
    owner: t('Owner'),
    amount: t('Amount'),
    expectedClose: t('Expected close'),
    updatedAt: t('Updated'),
  }
}
