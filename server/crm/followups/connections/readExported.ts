import type { RecordOf } from '#common/core/records.ts'
import { mayUseField } from '#common/crm/governance/fieldAccess.ts'
import { type CrmField, fieldsOf } from '#common/crm/records/fields.ts'
import type { Reading } from '#server/core/feature.ts'
import { findCustomerOf } from '#server/crm/customers/shared/findCustomersOf.ts'
import { readOwnValues } from '#server/crm/properties/shared/ownValues.ts'

/** What the caller may take out of the CRM of a record and its customer, by the names of the fields. */
export async function readExported(record: RecordOf<'CrmRecord'>, c: Reading) {
  const may = (field: CrmField) =>
    mayUseField(c.caller.permissions, field, 'read') && mayUseField(c.caller.permissions, field, 'export')
  const pick = (fields: readonly CrmField[], from: object) =>
    Object.fromEntries(
      fields.flatMap(field => {
        const value = (from as Record<string, unknown>)[field.name]
        return value === undefined || value === null || !may(field) ? [] : [[field.name, value]]
      }),
    )
  const { id, kind, created_date } = record
  const own = (await readOwnValues('CrmRecord', [record], c)).get(id)!
  const values = { ...pick(fieldsOf(kind), record), ...pick(own.fields, own.values) }
  const customer = 'customer_id' in values ? await findCustomerOf(record, c) : undefined
  return {
    record: { id, kind, created_date, ...values, ...(customer && { customer_id: customer.id }) },
    customer: customer && {
      id: customer.id,
      ...pick(
        fieldsOf('CUSTOMER').filter(({ name }) => name === 'name'),
        customer,
      ),
    },
  }
}
