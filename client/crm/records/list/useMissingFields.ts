import { useText } from '#client/crm/records/list/copy.ts'
import { useFields, useRetiredFields } from '#client/crm/records/shared/fields/useFields.ts'
import { useFieldWords } from '#client/crm/records/shared/fields/useFieldWords.ts'
import { targetOf } from '#common/crm/properties/ownField.ts'
import type { CrmRecordKind } from '#common/crm/records/records.ts'

/** Why filters that ask for these fields find nothing: one of them was retired, or is closed to the person. Nothing if they work. */
export function useMissingFields(kind: CrmRecordKind, asked: readonly string[]) {
  const t = useText()
  const { titleOf } = useFieldWords()
  const known = useFields(kind)
  const retired = useRetiredFields(targetOf(kind))
  const missing = asked.filter(name => !known.some(field => field.name === name))
  if (!missing.length) return undefined
  const gone = retired.filter(({ name }) => missing.includes(name))
  return gone.length === missing.length
    ? t('These filters ask for what nobody fills in any more: {0}', gone.map(titleOf).join(', '))
    : t('These filters need a field that you may not see.')
}
