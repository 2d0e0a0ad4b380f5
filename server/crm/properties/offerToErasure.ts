import { PROPERTY_TYPES } from '#common/crm/properties/propertyTypes.ts'
import type { FieldType } from '#common/crm/records/fields.ts'
import { offerErasure } from '#server/crm/lifecycle/shared/offerErasure.ts'

/** What is typed in these can say who that was, such as the number of a passport. Chosen values stay, and sums. */
const telling: readonly FieldType[] = ['text', 'textarea', 'number', 'day', 'email', 'phone', 'website', 'place']

offerErasure({
  kind: 'CrmPropertyValue',
  find: ({ ids }) => ({ target_id: ids }),
  async empty({ property_id, value }, _customer, c) {
    if (value === null) return {}
    const [property] = await c.asSystem.list('CrmProperty', { query: { id: property_id } })
    const type = property?.current?.type
    return type && !telling.includes(PROPERTY_TYPES[type].field) ? {} : { value: null, marks: [] }
  },
})
