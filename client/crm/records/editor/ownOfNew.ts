import type { CrmField } from '#common/crm/records/fields.ts'

export type OwnValues = Readonly<Record<string, unknown>>

/** Of the fields that a workspace has defined itself, a new record has those that hang on nothing, and that all see alike. */
export const isAskedFirst = ({ own, type, isLocked }: CrmField) =>
  !!own &&
  !isLocked &&
  type !== 'formula' &&
  type !== 'image' &&
  own.schema.visibility === 'SHARED' &&
  !own.schema.visibleWhen

/** What stands there before anybody has typed something. */
export const beginOwn = (fields: readonly CrmField[]): OwnValues =>
  Object.fromEntries(
    fields.flatMap(({ name, own }) => (own?.schema.defaultValue == null ? [] : [[name, own.schema.defaultValue]])),
  )

/** What is saved of it. */
export const filledIn = (fields: readonly CrmField[], values: OwnValues): OwnValues =>
  Object.fromEntries(
    fields.flatMap(({ name }) => {
      const value = values[name]
      return value === undefined || value === null || value === '' ? [] : [[name, value]]
    }),
  )
