import type { Page } from '#common/core/search.ts'
import type { ExportedRecord } from '#common/crm/api/functions.ts'
import { exportFields, targetOfSource } from '#common/crm/exports/exportFields.ts'
import { closedFields } from '#common/crm/governance/fieldAccess.ts'
import { ownFieldsOf } from '#common/crm/properties/ownField.ts'
import type { CrmRecordKind } from '#common/crm/records/records.ts'
import type { Reading } from '#server/core/feature.ts'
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
  return {
    ...rest,
    rows: rows.map(({ id, record_revision, ...record }) => {
      const values: Record<string, unknown> = { ...record, ...own.get(id)?.values }
      const held = fields.flatMap(({ name }) => (values[name] === undefined ? [] : [[name, values[name]] as const]))
      return { id, record_revision, ...Object.fromEntries(held) }
    }),
  }
}
