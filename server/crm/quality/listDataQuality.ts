import type { InputOf } from '#common/core/functions.ts'
import { mayUseField, seesContacts } from '#common/crm/governance/fieldAccess.ts'
import { ownFieldsOf } from '#common/crm/properties/ownField.ts'
import type * as functions from '#common/crm/quality/functions.ts'
import type { Reading } from '#server/core/feature.ts'
import { personOf } from '#server/core/personOf.ts'
import { MOST_PROPERTIES } from '#server/crm/properties/shared/ownValues.ts'
import { type Examined, findFaults } from '#server/crm/quality/findFaults.ts'
import { findManyFaults } from '#server/crm/quality/findManyFaults.worker.ts'

const noValues = (): Examined['values'] => ({ fields: ['target_id', 'value'], texts: [], count: 0 })

/** So many customers are looked through at once. */
const FEW = 20_000

export async function listDataQuality({ after }: InputOf<typeof functions.listDataQuality>, c: Reading) {
  const required = await findRequired(c)
  const query = { target_kind: 'CrmCustomer' as const, property_id: required }
  const [profiles, values] = await Promise.all([
    c.lean('CrmCustomer', ['id', 'canonical_id', 'created_date', 'contact_keys'], { query: { archived_at: null } }),
    required.length ? c.asSystem.lean('CrmPropertyValue', ['target_id', 'value'], { query }) : noValues(),
  ])
  const examined = { profiles, values, required: required.length, seesContacts: seesContacts(c.caller), after }
  const { items, next } = await examine(examined, personOf(c))
  const customers = await c.list('CrmCustomer', { query: { id: items.map(({ id }) => id) }, limit: items.length })
  const nameOf = new Map(customers.map(({ id, name }) => [id, name]))
  return {
    items: items.flatMap(({ id, issues }) => {
      const name = nameOf.get(id)
      return name === undefined ? [] : { id, name, issues }
    }),
    next,
  }
}

function examine(examined: Examined, person: string) {
  if (examined.profiles.count + examined.values.count <= FEW) return findFaults(examined)
  const texts = (['profiles', 'values'] as const).flatMap(of =>
    examined[of].texts.splice(0).map(text => ({ of, text })),
  )
  return findManyFaults(person, examined, undefined, texts)
}

/** The properties that each customer must have, as far as the caller sees them with all. */
async function findRequired(c: Reading) {
  const properties = await c.asSystem.list('CrmProperty', { sort: 'created_date', limit: MOST_PROPERTIES })
  return ownFieldsOf(properties, 'CUSTOMER').flatMap(field => {
    const { id, schema } = field.own!
    const isAsked = schema.required && schema.visibility === 'SHARED' && !schema.visibleWhen
    return isAsked && mayUseField(c.caller.permissions, field, 'read') ? id : []
  })
}
