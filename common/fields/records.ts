import type { FormulaExpression } from '#common/fields/formula.ts'
import type { RegistrationSettings } from '#common/office/registration.ts'

/** Where a field applies: to all tasks there, and for a task also to its subtasks. */
export const CUSTOM_FIELD_SCOPES = ['workspace', 'space', 'list', 'personal', 'task'] as const
export type CustomFieldScope = (typeof CUSTOM_FIELD_SCOPES)[number]

/** A field that people have added to tasks. The values lie in the tasks. */
export interface CustomFieldRecord {
  name: string
  /** One of `CUSTOM_FIELD_TYPES`. */
  field_type: string
  /** By this name others know its values, such as forms. A copy has the same one. */
  key?: string | null
  /** Among which people choose. */
  options?: string[]
  is_required?: boolean
  config?: {
    /** The automation that a field of the type `button` runs. */
    rule_id?: string | null
    /** What a field of the type `formula` comes to. It knows others by their ids. */
    formula?: FormulaExpression | null
  }
  /** How a field of the type `registration_number` comes to its number. */
  registration?: RegistrationSettings
  /** Where it stands among its neighbours. */
  order?: number | null
  location_type: CustomFieldScope
  /** The place of that kind. A personal field belongs to an e-mail address. */
  location_id: string
  /** What lies around that place. */
  space_id?: string | null
  list_id?: string | null
  task_id?: string | null
  /** The field of which this is a copy, or a copy of a copy. */
  source_field_id?: string | null
}

declare module '#common/core/records.ts' {
  interface Records {
    CustomField: CustomFieldRecord
  }
}
