import { factPrefix } from '#common/crm/automations/fieldFacts.ts'
import { kindOfTarget, toFact } from '#common/crm/properties/ownField.ts'
import { FIELD_KINDS } from '#common/crm/records/fields.ts'
import type { Reading } from '#server/core/feature.ts'
import { splitName } from '#server/crm/automations/shared/readRecordFacts.ts'
import { listOwnFields, readOwnValues } from '#server/crm/properties/shared/ownValues.ts'

const newest = { sort: '-updated_date', limit: 50 } as const

/** In which currency the newest amount is counted that somebody sees in a field of customers or records, as conditions call it. */
export async function findCurrency(name: string, c: Reading) {
  const { of, field: asked } = splitName(name)
  const target = of === factPrefix('CUSTOMER') ? 'CUSTOMER' : 'RECORD'
  const field = (await listOwnFields(c)).find(each => each.name === asked && each.own!.schema.target === target)
  if (!field) {
    const kind = FIELD_KINDS.find(each => factPrefix(each) === of)
    const records = await c.list('CrmRecord', { query: kind && kind !== 'CUSTOMER' ? { kind } : {}, ...newest })
    return records.find(({ amount }) => Number(amount))?.currency
  }
  const held = await c.asSystem.list('CrmPropertyValue', { query: { property_id: field.own!.id }, ...newest })
  const kind = kindOfTarget(target)
  const holders = await c.list(kind, { query: { id: held.map(({ target_id }) => target_id) }, limit: newest.limit })
  const values = await readOwnValues(kind, holders, c)
  for (const { target_id } of held) {
    const { currency } = toFact(field, values.get(target_id)?.values[field.name], undefined)
    if (currency) return currency
  }
}
