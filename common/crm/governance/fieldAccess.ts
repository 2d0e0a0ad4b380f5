import type { Permissions } from '#common/access/permissions.ts'
import { type CrmField, FIELD_KINDS, type FieldKind, fieldsOf } from '#common/crm/records/fields.ts'

/** What a role can be kept from, each by itself: to see a field, to change it, and to take it out of the CRM. */
export const FIELD_ACTIONS = ['read', 'write', 'export'] as const
export type FieldAction = (typeof FIELD_ACTIONS)[number]
export type FieldAccess = Record<FieldAction, boolean>

const before = 'crm.fields.'

/** The permission to do something with a field. Other than all others, everybody has it whom their role does not keep from that. */
export const fieldPermission = (field: string, action: FieldAction) => `${before}${field}.${action}`

/** What those may do with a field who have these permissions. */
export const accessOf = (permissions: Permissions = {}, field: string): FieldAccess => {
  const may = (action: FieldAction) => permissions[fieldPermission(field, action)] !== false
  return { read: may('read'), write: may('write'), export: may('export') }
}

/** The fields with which somebody may not do this, by name: `closedFields(c.caller.permissions, 'export')`. */
export const closedFields = (permissions: Permissions, action: FieldAction) =>
  Object.keys(permissions).flatMap(key =>
    permissions[key] === false && key.startsWith(before) && key.endsWith(`.${action}`)
      ? key.slice(before.length, -action.length - 1)
      : [],
  )

/** Whether somebody may do this with a field, or with that of which it is a part. */
export const mayUseField = (permissions: Permissions, { name, partOf }: CrmField, action: FieldAction) =>
  accessOf(permissions, partOf ?? name)[action]

/** Of these, a record holds all that is worked out of one field. */
const followsFrom: Readonly<Record<string, readonly string[]>> = {
  contact_points: ['retired_contacts', 'contact_keys', 'other_keys', 'phone_countries', 'duplicate_review'],
  lifecycle_id: ['assignment_reason'],
}

/** All that is hidden of customers, or of records, from somebody with these permissions: for `hiddenFrom`. */
export function hiddenNames(permissions: Permissions, kinds: readonly FieldKind[]): string[] {
  const closed = closedFields(permissions, 'read')
  if (!closed.length) return []
  const hidden = kinds.flatMap(kind =>
    fieldsOf(kind).flatMap(field => (closed.includes(field.partOf ?? field.name) ? field.name : [])),
  )
  return [...new Set(hidden.flatMap(name => [name, ...(followsFrom[name] ?? [])]))]
}

interface Standing {
  permissions: Permissions
}

/** Whether somebody sees how customers are reached. */
export const seesContacts = ({ permissions }: Standing) => accessOf(permissions, 'contact_points').read
/** Whether somebody sees what deals and quotations are worth. */
export const seesAmounts = ({ permissions }: Standing) => accessOf(permissions, 'amount').read

const hidingUnless =
  (sees: (caller: Standing) => boolean) =>
  <Field extends string>(...fields: Field[]) =>
  (caller: Standing) =>
    sees(caller) ? [] : fields

/** Numbers and addresses also stand in other records than customers. Each kind of these keeps them from the same people: for `hiddenFrom`. */
export const hideNumbers = hidingUnless(seesContacts)
/** The same for what tells of amounts. */
export const hideAmounts = hidingUnless(seesAmounts)

/**
 * Whoever may not change a field still says what something new can not be without, such as its title. Its status they leave as it begins.
 */
export const isNeededFirst = ({ name, uses, partOf }: CrmField) =>
  !!partOf || (uses.includes('required') && name !== 'status')

/** All fields from which a role can be kept: what people fill in. An amount goes with its currency. `own`: those of the workspace itself. */
export function limitedFields(own: readonly CrmField[] = []) {
  const typed = FIELD_KINDS.flatMap(kind => fieldsOf(kind)).filter(
    ({ uses, partOf }) => (uses.includes('typed') || uses.includes('assigned')) && !partOf,
  )
  return [...new Map([...typed, ...own].map(field => [field.name, field])).values()]
}

/** Lists and pages are made of these. A role can be kept from changing and exporting them, not from seeing them. */
const ALWAYS_SEEN = ['title', 'name', 'kind', 'customer_id', 'status', 'stage_id']
export const canBeHidden = (field: string) => !ALWAYS_SEEN.includes(field)
