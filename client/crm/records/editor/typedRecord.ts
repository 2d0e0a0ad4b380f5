import type { RecordOf } from '#common/core/records.ts'
import { type CrmField, emptyOf, fieldsOf } from '#common/crm/records/fields.ts'
import type { TypedFields } from '#common/crm/records/functions.ts'
import type { EditedKind } from '#common/crm/records/records.ts'

/** What people see and type in the form of a record. Each kind has some of these. */
export type TypedRecord = { [Field in keyof TypedFields]-?: NonNullable<TypedFields[Field]> }

/** What stands in the form of a record of this kind. */
export const toTyped = (kind: EditedKind, record: Partial<RecordOf<'CrmRecord'>> = {}, fields = fieldsOf(kind)) =>
  Object.fromEntries(
    fields.flatMap(({ name, uses, begins = '' }) =>
      uses.includes('typed') ? [[name, record[name as keyof typeof record] ?? begins]] : [],
    ),
  ) as unknown as TypedRecord

/** As it is saved: no day is no text. */
export const toSaved = (typed: Partial<TypedRecord>, fields: readonly CrmField[]) =>
  Object.fromEntries(
    Object.entries(typed).map(([name, value]) => {
      const field = fields.find(each => each.name === name)
      return [name, value === '' && field ? emptyOf(field) : value]
    }),
  ) as Partial<TypedFields>
