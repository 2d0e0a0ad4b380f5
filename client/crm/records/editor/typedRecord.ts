import type { RecordOf, Records } from '#common/core/records.ts'
import { type EditedKind, fieldsOfKind } from '#common/crm/records/records.ts'

type Name = 'title' | 'customer_id' | (typeof fieldsOfKind)[EditedKind][number]

/** What people see and type in the form of a record. Each kind has some of these. */
export type TypedRecord = { [Field in Name]-?: NonNullable<Records['CrmRecord'][Field]> }

/** What stands there where the record says nothing. */
const empty: TypedRecord = {
  title: '',
  customer_id: '',
  status: 'NEW',
  source: '',
  qualification: '',
  stage_id: '',
  amount: '0',
  currency: 'IRR',
  expected_close: '',
  close_reason: '',
  queue_id: '',
  priority: 'NORMAL',
  description: '',
}
const begins = { LEAD: {}, DEAL: {}, TICKET: { status: 'OPEN' } } as const satisfies Record<EditedKind, object>

/** What stands in the form of a record of this kind. */
export function toTyped(kind: EditedKind, record: Partial<RecordOf<'CrmRecord'>> = {}) {
  const names: readonly Name[] = ['title', 'customer_id', ...fieldsOfKind[kind]]
  const known: Partial<TypedRecord> = { ...empty, ...begins[kind] }
  return Object.fromEntries(names.map(name => [name, record[name] ?? known[name]])) as unknown as TypedRecord
}

/** As it is saved: no day is no text. */
export const toSaved = ({ expected_close, ...typed }: Partial<TypedRecord>) => ({
  ...typed,
  ...(expected_close !== undefined && { expected_close: expected_close || null }),
})
