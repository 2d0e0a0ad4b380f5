import { PROPERTY_TYPES } from '#common/crm/properties/propertyTypes.ts'
import type { FieldType } from '#common/crm/records/fields.ts'
import { offerErasure } from '#server/crm/lifecycle/shared/offerErasure.ts'

/**
 * What is typed in these can say who that was, such as the number of a passport, and so can what somebody has cleared since. Chosen values
 * stay, and sums.
 */
const telling: readonly FieldType[] = ['text', 'textarea', 'number', 'day', 'email', 'phone', 'website', 'place']

offerErasure({
  kind: 'CrmPropertyValue',
  find: ({ ids }) => ({ target_id: ids }),
  lookUp(values, _customer, c) {
    const id = [...new Set(values.map(({ property_id }) => property_id))]
    return c.asSystem.list('CrmProperty', { query: { id }, limit: id.length })
  },
  empty({ property_id }, _customer, _c, properties) {
    const type = properties.find(({ id }) => id === property_id)?.current?.type
    return type && !telling.includes(PROPERTY_TYPES[type].field) ? {} : { value: null, marks: [] }
  },
})
