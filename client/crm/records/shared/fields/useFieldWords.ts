import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useText } from '#client/crm/records/shared/fields/copy.ts'
import { useRecordWords } from '#client/crm/records/shared/useRecordWords.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { currencyName } from '#common/core/currencies.ts'
import { toDecimal } from '#common/core/decimals.ts'
import type { CustomerContactPoint } from '#common/crm/customers/records.ts'
import { categoryPath } from '#common/crm/properties/categoryPath.ts'
import type { PropertyMoney, PropertyPlace } from '#common/crm/properties/propertyTypes.ts'
import { type CrmField, fieldTitle } from '#common/crm/records/fields.ts'

/** What people read for a field: its title, what it holds, and what there is to choose from. */
export function useFieldWords() {
  const t = useText()
  const { language } = useLanguage()
  const { pipelines, stages, queues, queueName, teamName, person, status } = useRecordWords()
  const { teams } = useMemberDirectory()
  const { decimal, money, dateOnly, instant } = useCrmFormatters()
  return {
    titleOf: (field: CrmField) => fieldTitle(field, language),
    /** An empty text for nothing, and for what is gone. `FieldText` names customers too. */
    textOf: ({ type, own }: CrmField, value: unknown, currency = ''): string => {
      if (type === 'flag') return value && value !== 'false' ? t('Yes') : t('No')
      if (type === 'choices') return [(value || []) as string | string[]].flat().join(', ')
      if (type === 'price') {
        const { amount, currency, unit } = (value || {}) as Partial<PropertyMoney>
        return amount ? money(amount, unit === 'TOMAN' ? currencyName(unit, language) : currency) : ''
      }
      if (type === 'place') {
        const { latitude, longitude } = (value || {}) as Partial<PropertyPlace>
        return [latitude, longitude].flatMap(each => (each === undefined ? [] : decimal(toDecimal(each)))).join(', ')
      }
      if (type === 'contacts') return ((value ?? []) as CustomerContactPoint[]).map(point => point.value).join(', ')
      if ((typeof value !== 'string' && typeof value !== 'number') || value === '') return ''
      const held = typeof value === 'number' ? toDecimal(value) : value
      switch (type) {
        case 'word':
          return status(held)
        case 'choice':
          return categoryPath(own?.schema ?? {}, held)
        case 'formula':
        case 'number':
          return decimal(held)
        case 'money':
          return money(held, currency)
        case 'day':
          return dateOnly(held)
        case 'instant':
          return instant(held)
        case 'person':
          return person(held).name
        case 'team':
          return teamName(held) ?? ''
        case 'pipeline':
          return pipelines.find(({ id }) => id === held)?.name ?? ''
        case 'stage':
          return stages.get(held)?.name ?? ''
        case 'queue':
          return queueName(held) ?? ''
        default:
          return held
      }
    },
    /** With each value what it is called. Nothing for what people write, or look for. */
    optionsOf: ({ type, options, own }: CrmField): readonly (readonly [value: string, label: string])[] => {
      const named = (records: readonly { id: string; name: string }[]) =>
        records.map(({ id, name }) => [id, name] as const)
      if (type === 'queue') return queues
      if (type === 'team') return named(teams)
      if (type === 'pipeline') return named(pipelines.filter(({ archived }) => !archived))
      if (type === 'flag')
        return own
          ? [
              ['true', t('Yes')],
              ['false', t('No')],
            ]
          : []
      if (type === 'choice' || type === 'choices')
        return (options ?? []).map(value => [value, categoryPath(own?.schema ?? {}, value)])
      return (options ?? []).map(value => [value, status(value)])
    },
  }
}
