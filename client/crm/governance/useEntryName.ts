import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/governance/copy.ts'
import { allProperties } from '#client/crm/records/shared/fields/useFields.ts'
import { getFieldTypeLabel } from '#client/ui/fields/customFieldTypes.ts'
import type { GrowthDraftEntry } from '#common/crm/governance/records.ts'

/** Says in a line what a drafted change does. */
export function useEntryName() {
  const t = useText()
  const { language } = useLanguage()
  const { records } = useRecords('CrmProperty', allProperties)
  return ({ family, input }: GrowthDraftEntry) => {
    if (family === 'SCORING') return [t('Lead scoring'), input.name].join(' · ')
    if (family === 'SEGMENT') return [t('Customer segment'), input.name].join(' · ')
    const { id, name, labelFa, type, target } = input
    if (id) {
      const property = records.find(each => each.id === id)
      const before = (labelFa && property?.current?.labelFa) || property?.name || '…'
      const after = labelFa || name
      return before === after ? after : t('New name for “{0}”: {1}', before, after)
    }
    const of = target === 'CUSTOMER' ? t('Customers') : t('Records')
    return [name, getFieldTypeLabel(type ?? 'text', language), of].join(' · ')
  }
}
