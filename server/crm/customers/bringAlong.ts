import { isSame } from '#common/core/isSame.ts'
import type { Patch, RecordOf } from '#common/core/records.ts'
import type { BroughtAlong } from '#common/crm/customers/records.ts'
import { TERRITORY_FIELDS } from '#common/crm/sales/territories/records.ts'
import type { Changing } from '#server/core/feature.ts'

type Customer = RecordOf<'CrmCustomer'>

/** What stands with the canonical profile alone. All that belongs to the first field of a row comes and goes with that. */
const PARTS = [['lifecycle_id'], TERRITORY_FIELDS] as const

const valuesOf = (customer: Customer, part: (typeof PARTS)[number]) =>
  Object.fromEntries(part.map(name => [name, customer[name] ?? null])) as BroughtAlong['values']

const LIMIT = 10_000

/**
 * Whoever is combined into another customer brings along their stage and their territory, if that one has none: segments, campaigns and targets
 * know only the canonical profile. Answers what it was, for the operation.
 */
export async function bringAlong(to: Customer, source: Customer, c: Changing): Promise<BroughtAlong[]> {
  const missing = PARTS.filter(([name]) => !to[name] && source[name])
  if (!missing.length) return []
  const query = { customer_ids: source.id, action: 'MERGE' as const }
  const earlier = (await c.asSystem.list('CrmIdentityOperation', { query, limit: LIMIT })).flatMap(
    ({ canonical_id, brought }) => (canonical_id === source.id ? (brought ?? []) : []),
  )
  const brought = missing.map(part => {
    const values = valuesOf(source, part)
    // It may have come to them from somebody else, who can leave by themselves.
    return { from: earlier.find(each => isSame(each.values, values))?.from ?? source.id, values }
  })
  await c.asSystem.update(
    'CrmCustomer',
    to.id,
    Object.assign({}, ...brought.map(({ values }) => values)) as Patch<'CrmCustomer'>,
  )
  return brought
}

/** What these profiles have brought along leaves with them, unless somebody has changed it. */
export async function takeBack(profiles: readonly Customer[], c: Changing) {
  const leaving = profiles.map(({ id }) => id)
  const query = { customer_ids: leaving, action: 'MERGE' as const }
  for (const { id, canonical_id, brought } of await c.asSystem.list('CrmIdentityOperation', { query, limit: LIMIT })) {
    const gone = brought?.filter(({ from }) => leaving.includes(from)) ?? []
    if (!gone.length || leaving.includes(canonical_id)) continue
    await c.asSystem.update('CrmCustomer', canonical_id, customer => {
      const held = PARTS.filter(part => gone.some(({ values }) => isSame(values, valuesOf(customer, part))))
      return Object.fromEntries(held.flat().map(name => [name, null]))
    })
    await c.asSystem.update('CrmIdentityOperation', id, { brought: brought!.filter(each => !gone.includes(each)) })
  }
}
