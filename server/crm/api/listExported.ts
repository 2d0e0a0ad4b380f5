import type { RecordOf } from '#common/core/records.ts'
import type { Page } from '#common/core/search.ts'
import type { ExportedRecord } from '#common/crm/api/functions.ts'
import { exportFields, targetOfSource } from '#common/crm/exports/exportFields.ts'
import { closedFields } from '#common/crm/governance/fieldAccess.ts'
import { ownFieldsOf } from '#common/crm/properties/ownField.ts'
import type { CrmRecordKind } from '#common/crm/records/records.ts'
import type { Reading } from '#server/core/feature.ts'
import { findContactPoints } from '#server/crm/customers/shared/findContactPoints.ts'
import { findCustomersOf } from '#server/crm/customers/shared/findCustomersOf.ts'
import { MOST_PROPERTIES, readOwnValues } from '#server/crm/properties/shared/ownValues.ts'

interface Asked {
  after?: string
  limit?: number
}

/** A part of all customers or records that the caller reads, with the fields that they may take out of the CRM. */
export async function listExported(
  source: 'CUSTOMERS' | CrmRecordKind,
  { after, limit = 100 }: Asked,
  c: Reading,
): Promise<Page<ExportedRecord>> {
  const kind = source === 'CUSTOMERS' ? 'CrmCustomer' : 'CrmRecord'
  const { permissions } = c.caller
  const properties = await c.asSystem.list('CrmProperty', { sort: 'created_date', limit: MOST_PROPERTIES })
  const fields = exportFields(source, {
    own: ownFieldsOf(properties, targetOfSource(source)),
    closed: { read: closedFields(permissions, 'read'), export: closedFields(permissions, 'export') },
  })
  const query = source === 'CUSTOMERS' ? { canonical_id: null } : { kind: source }
  const { rows, ...rest } = await c.page(kind, { query: { ...query, archived_at: null }, after, limit })
  const own = await readOwnValues(kind, rows, c)
  const ofCustomers = await joinProfiles(source, rows, c)
  return {
    ...rest,
    rows: rows.map(({ id, record_revision, ...record }) => {
      const values: Record<string, unknown> = { ...record, ...ofCustomers.get(id), ...own.get(id)?.values }
      const held = fields.flatMap(({ name }) => (values[name] === undefined ? [] : [[name, values[name]] as const]))
      return { id, record_revision, ...Object.fromEntries(held) }
    }),
  }
}

/** A customer stands there once, with the contacts of all their profiles, and records name them by the same id. */
async function joinProfiles(
  source: 'CUSTOMERS' | CrmRecordKind,
  rows: readonly RecordOf<'CrmCustomer' | 'CrmRecord'>[],
  c: Reading,
): Promise<ReadonlyMap<string, object>> {
  if (source === 'CUSTOMERS') {
    const reached = await findContactPoints(rows as RecordOf<'CrmCustomer'>[], c)
    return new Map([...reached].map(([id, contact_points]) => [id, { contact_points }]))
  }
  const records = rows as RecordOf<'CrmRecord'>[]
  const customers = await findCustomersOf(records, c)
  return new Map(
    records.map(({ id, customer_id }) => [id, { customer_id: customers.get(customer_id)?.id ?? customer_id }]),
  )
}
