import { isSame } from '#common/core/isSame.ts'
import type { Kind } from '#common/core/records.ts'
import { type CustomerContactPoint, ERASED_NAME } from '#common/crm/customers/records.ts'
import type { Changing } from '#server/core/feature.ts'
import { job } from '#server/core/jobs/jobs.ts'
import { findChanges, forgetChanges, rewriteChange } from '#server/crm/lifecycle/queries.ts'
import { type ErasedCustomer, offeredErasures } from '#server/crm/lifecycle/shared/offerErasure.ts'
import { withoutNames } from '#server/crm/lifecycle/shared/withoutNames.ts'

/** Nobody waits while all answers of the last weeks are looked through. */
export const forgetErased = job<{ workspace: string; customer_ids: string[] }>('forgetErasedCustomer', { isLong: true })

const keysOf = (points: readonly CustomerContactPoint[] = []) => points.map(({ normalized_value }) => normalized_value)

async function findErased(ids: string[], c: Changing): Promise<ErasedCustomer> {
  const query = { id: ids }
  const [profiles, changes] = await Promise.all([
    c.asSystem.list('CrmCustomer', { query, limit: ids.length }),
    c.asSystem.histories('CrmCustomer', { query, limit: 10_000 }),
  ])
  const contact_keys = [
    ...new Set([
      ...profiles.flatMap(each => [...keysOf(each.contact_points), ...keysOf(each.retired_contacts)]),
      ...changes.flatMap(({ changed }) => keysOf(changed.contact_points?.from ?? [])),
    ]),
  ]
  const sharing = contact_keys.length ? await c.asSystem.list('CrmCustomer', { query: { contact_keys } }) : []
  const others = new Set(sharing.flatMap(other => (ids.includes(other.id) ? [] : (other.contact_keys ?? []))))
  const held = new Set(profiles.flatMap(({ contact_points }) => keysOf(contact_points)))
  const retired = profiles.flatMap(({ retired_contacts = [] }) => retired_contacts)
  const names = [...profiles.map(({ name }) => name), ...changes.flatMap(({ changed }) => changed.name?.from ?? [])]
  return {
    ids: profiles.map(({ id }) => id),
    names: [...new Set(names)].filter(name => name !== ERASED_NAME),
    kind: profiles[0]?.kind,
    contact_keys,
    own_keys: contact_keys.filter(key => !others.has(key)),
    given_up: new Map(
      retired
        .filter(({ normalized_value }) => !held.has(normalized_value))
        .toSorted((one, other) => one.retired_at.localeCompare(other.retired_at))
        .map(({ normalized_value, retired_at }) => [normalized_value, retired_at]),
    ),
  }
}

/** What people have written in these fields stays in the history, without the names. */
async function unnameChanges(records: string[], fields: readonly string[], customer: ErasedCustomer, c: Changing) {
  const unnamed = (name: string, part: unknown) =>
    typeof part === 'string' && ['from', 'to', 'evidence'].includes(name) ? withoutNames(part, customer, 4000) : part
  for (const change of await findChanges(c.queries, records, fields)) {
    const said = Object.fromEntries(Object.entries(change.changed).filter(([field]) => fields.includes(field)))
    const left = JSON.parse(JSON.stringify(said), unnamed) as Record<string, { from?: unknown; to?: unknown }>
    if (isSame(left, said)) continue
    // That only a name was taken out is no change that anybody has made.
    const same = Object.keys(left).filter(field => isSame(left[field]!.from, left[field]!.to))
    await rewriteChange(c.queries, change, left, same)
  }
}

/**
 * Takes out of the database who these profiles were, wherever a feature knows it. The records stay, and so do their ids: by them an
 * import knows whom it must not bring back. It can be done again, also for profiles that have gone. `only`: in these kinds
 * alone.
 */
export async function eraseProfiles(ids: string[], { because }: Changing, only?: readonly Kind[]) {
  const c = because({ isQuiet: true })
  const customer = await findErased(ids, c)
  for (const { kind, find, lookUp, empty, written = [] } of offeredErasures) {
    if (only && !only.includes(kind)) continue
    const query = (await find(customer, c)) as object
    const emptied = new Map<string, string[]>()
    const found: string[] = []
    let after: string | null | undefined
    do {
      const page = await c.asSystem.page<Kind>(kind, { query, limit: 500, after })
      const around = await lookUp?.(page.rows, customer, c)
      if (written.length) found.push(...page.rows.map(({ id }) => id))
      for (const record of page.rows) {
        if (!empty) {
          await c.asSystem.remove(kind, record.id)
          continue
        }
        // Most records of a customer say nothing of who that is.
        let patch = await empty(record, customer, c, around)
        if (!Object.keys(patch).length) continue
        await c.asSystem.update(kind, record.id, async now => {
          const isChanged = now.record_revision !== record.record_revision // by somebody else, meanwhile
          if (isChanged) patch = await empty(now, customer, c, await lookUp?.([now], customer, c))
          return patch
        })
        const fields = Object.keys(patch).toSorted().join()
        emptied.set(fields, [...(emptied.get(fields) ?? []), record.id])
      }
      after = page.next
    } while (after)
    if (found.length) await unnameChanges(found, written, customer, c)
    for (const [fields, records] of emptied) {
      const forgotten = fields.split(',').filter(field => !written.some(each => each === field))
      await forgetChanges(c.queries, records, forgotten)
    }
  }
  if (customer.ids.length) await c.start(forgetErased, { workspace: c.caller.workspace, customer_ids: customer.ids })
}
