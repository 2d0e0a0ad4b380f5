/*
 * Collects the queues and organization units that guidance can be meant for, and turns lists of
 * their ids into names. Units come from the published snapshot of the one organization record that
 * is read, without the archived ones.
 */
import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { unitDisplayName } from '#common/office/units.ts'

/** For whom guidance can be: queues, and units of the organization as its chart was published. */
export function useKnowledgeScope() {
  const { language } = useLanguage()
  const queues = useRecords('CrmQueue', { sort: 'name', limit: 200 })
  const { records } = useRecords('Organization', { limit: 1 })
  // No record yet, a disabled one or one without a publication all give an empty chart.
  const chart = records[0]?.enabled ? (records[0].publication?.snapshot.units ?? []) : []
  const units = chart
    .filter(({ archived }) => !archived)
    .map(unit => ({ id: unit.id, name: unitDisplayName(unit, language) }))
  // Names follow the order of `all`, not of `ids`, and an id that is not found is left out.
  const namesOf = (all: readonly { id: string; name: string }[], ids: readonly string[]) =>
    all.flatMap(({ id, name }) => (ids.includes(id) ? name : []))
  return {
    queues: queues.records,
    units,
    queueNames: (ids: readonly string[]) => namesOf(queues.records, ids),
    unitNames: (ids: readonly string[]) => namesOf(units, ids),
  }
}
