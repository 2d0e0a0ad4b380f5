import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { definitionLabel } from '#common/crm/configuration/definitions.ts'

/** All ask for the same, so that they are read once. */
const all = { sort: 'created_date', limit: 200 } as const

/** The stages of lifecycles, or the territories, by the names that people read. */
export function useCustomerDefinitions(kind: 'CrmLifecycleStage' | 'CrmTerritory') {
  const { language } = useLanguage()
  const { records, ...from } = useRecords(kind, all)
  const named = records.map(each => ({ ...each, label: definitionLabel(each, language) }))
  return {
    from,
    definitions: named,
    nameOf: (id?: string | null) => named.find(each => each.id === id)?.label ?? '',
    /** What a customer can get, and what this one has: that may be retired since. */
    optionsWith: (id?: string | null) =>
      named.flatMap(({ id: each, label, archived, current }) =>
        each === id || (current && !archived) ? [[each, label] as const] : [],
      ),
  }
}
