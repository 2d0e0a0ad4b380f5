import type { RecordOf } from '#common/core/records.ts'
import { isNeededFirst } from '#common/crm/governance/fieldAccess.ts'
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

/**
 * As it is saved: no day is no text. What the person may not change any more stays as it is, whatever they had typed. `needed`: what
 * something new can not be without, whether or not they see it.
 */
export function toSaved(typed: Partial<TypedRecord>, known: readonly CrmField[], needed: readonly CrmField[] = []) {
  const fields = new Map([...known.filter(({ isLocked }) => !isLocked), ...needed].map(field => [field.name, field]))
  return Object.fromEntries(
    Object.entries(typed).flatMap(([name, value]) => {
      const field = fields.get(name)
      return field ? [[name, value === '' ? emptyOf(field) : value]] : []
    }),
  ) as Partial<TypedFields>
}

/** What people say of a new record of this kind, whatever their role. */
export const neededFor = (kind: EditedKind) => fieldsOf(kind).filter(isNeededFirst)
