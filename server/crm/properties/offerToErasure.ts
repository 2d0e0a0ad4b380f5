import type { RecordOf } from '#common/core/records.ts'
import { PROPERTY_TYPES } from '#common/crm/properties/propertyTypes.ts'
import type { FieldType } from '#common/crm/records/fields.ts'
import type { Changing } from '#server/core/feature.ts'
import { normalizeContact } from '#server/crm/customers/shared/normalizeContact.ts'
import { type ErasedCustomer, offerErasure } from '#server/crm/lifecycle/shared/offerErasure.ts'
import { withoutNames } from '#server/crm/lifecycle/shared/withoutNames.ts'

type Value = RecordOf<'CrmPropertyValue'>

/** What is typed in these can say who that was, such as the number of a passport. Chosen values stay, and sums. */
const telling: readonly FieldType[] = ['text', 'textarea', 'number', 'day', 'email', 'phone', 'website', 'place']

function lookUp(values: readonly Value[], _customer: ErasedCustomer, c: Changing) {
  const id = [...new Set(values.map(({ property_id }) => property_id))]
  return c.asSystem.list('CrmProperty', { query: { id }, limit: id.length })
}

function isTelling({ property_id }: Value, properties: readonly RecordOf<'CrmProperty'>[]) {
  const type = properties.find(({ id }) => id === property_id)?.current?.type
  return !type || telling.includes(PROPERTY_TYPES[type].field)
}

offerErasure({
  kind: 'CrmPropertyValue',
  find: ({ ids }) => ({ target_id: ids }),
  lookUp,
  empty: (held, _customer, _c, properties) =>
    held.value === null || !isTelling(held, properties) ? {} : { value: null, marks: [] },
})

// What colleagues have filled in of their leads, deals and tickets stays, without their names, numbers and addresses.
offerErasure({
  kind: 'CrmPropertyValue',
  async find({ ids }, c) {
    const search = { query: { customer_id: ids }, projection: 'words', limit: 10_000 } as const
    return { target_id: (await c.asSystem.list('CrmRecord', search)).map(({ id }) => id) }
  },
  lookUp,
  empty(held, customer, _c, properties) {
    const { value } = held
    if (typeof value !== 'string' || !isTelling(held, properties)) return {}
    const key = normalizeContact({ kind: value.includes('@') ? 'EMAIL' : 'PHONE', value })
    if (key && customer.contact_keys.includes(key)) return { value: null }
    const left = withoutNames(value, customer, 4000)
    return left === value ? {} : { value: left }
  },
})
