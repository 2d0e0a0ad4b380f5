import type { InputOf } from '#common/core/functions.ts'
import { canonicalIdOf } from '#common/crm/customers/records.ts'
import { mayUseField, seesContacts } from '#common/crm/governance/fieldAccess.ts'
import { ownFieldsOf } from '#common/crm/properties/ownField.ts'
import type * as functions from '#common/crm/quality/functions.ts'
import type { DataQualityIssue } from '#common/crm/quality/functions.ts'
import type { Reading } from '#server/core/feature.ts'
import { toRecords } from '#server/core/records/lean.ts'
import { MOST_PROPERTIES } from '#server/crm/properties/shared/ownValues.ts'

/** So many customers stand on a page. */
const PAGE = 50

export async function listDataQuality({ after }: InputOf<typeof functions.listDataQuality>, c: Reading) {
  const seesThem = seesContacts(c.caller)
  const profiles = toRecords(
    await c.lean('CrmCustomer', ['id', 'canonical_id', 'created_date', 'contact_keys'], {
      query: { archived_at: null },
    }),
  )
  /** Whom each number or address belongs to, and who shares one with somebody else. */
  const holders = new Map<string, string>()
  const doubtful = new Set<string>()
  const reached = new Set<string>()
  for (const profile of seesThem ? profiles : []) {
    const own = canonicalIdOf(profile)
    for (const key of profile.contact_keys ?? []) {
      reached.add(own)
      const other = holders.get(key)
      if (other && other !== own) doubtful.add(own).add(other)
      else holders.set(key, own)
    }
  }
  const isIncomplete = await findIncomplete(c)
  const found = profiles
    .flatMap(({ id, canonical_id, created_date }) => {
      if (canonical_id) return []
      const issues: DataQualityIssue[] = [
        ...(isIncomplete(id) ? (['MISSING_REQUIRED_PROPERTY'] as const) : []),
        ...(seesThem && !reached.has(id) ? (['MISSING_CONTACT'] as const) : []),
        ...(doubtful.has(id) ? (['DUPLICATE_CONTACT'] as const) : []),
      ]
      const place = `${created_date} ${id}`
      return issues.length && (!after || place < after) ? { id, issues, place } : []
    })
    .sort((one, other) => (one.place < other.place ? 1 : -1))

  const items = found.slice(0, PAGE)
  const customers = await c.list('CrmCustomer', { query: { id: items.map(({ id }) => id) }, limit: PAGE })
  const nameOf = new Map(customers.map(({ id, name }) => [id, name]))
  return {
    items: items.flatMap(({ id, issues }) => {
      const name = nameOf.get(id)
      return name === undefined ? [] : { id, name, issues }
    }),
    next: found.length > PAGE ? items.at(-1)!.place : null,
  }
}

/** Finds the customers who lack a property that each of them must have, as far as the caller sees it with all. */
async function findIncomplete(c: Reading): Promise<(id: string) => boolean> {
  const properties = await c.asSystem.list('CrmProperty', { sort: 'created_date', limit: MOST_PROPERTIES })
  const required = ownFieldsOf(properties, 'CUSTOMER').filter(
    field =>
      field.own!.schema.required &&
      field.own!.schema.visibility === 'SHARED' &&
      !field.own!.schema.visibleWhen &&
      mayUseField(c.caller.permissions, field, 'read'),
  )
  if (!required.length) return () => false
  const query = { target_kind: 'CrmCustomer', property_id: required.map(({ own }) => own!.id) }
  const values = toRecords(await c.asSystem.lean('CrmPropertyValue', ['target_id', 'value'], { query }))
  const filled = new Map<string, number>()
  for (const { target_id, value } of values) if (value !== null) filled.set(target_id, (filled.get(target_id) ?? 0) + 1)
  return id => (filled.get(id) ?? 0) < required.length
}
