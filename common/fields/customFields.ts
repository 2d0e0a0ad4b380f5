import { toDecimal } from '#common/core/decimals.ts'
import type { RecordOf, Records } from '#common/core/records.ts'
import { evaluateFormula, type FormulaExpression } from '#common/fields/formula.ts'
import type { CustomFieldRecord, CustomFieldScope } from '#common/fields/records.ts'
import type { TaskFields } from '#common/tasks/records.ts'

export type CustomField = RecordOf<'CustomField'>

/** For which tasks fields are wanted. */
export interface CustomFieldContext {
  workspaceId: string | null
  spaceId?: string | null
  /** Whose lists it is about, if it is a folder. */
  folderId?: string
  listId?: string | null
  /** Lists whose fields this one shows too. */
  inheritedListIds?: readonly string[]
  /** Whose personal list it is. */
  personalOwnerEmail?: string | null
  taskId?: string | null
  /** The tasks in which it lies. */
  ancestorTaskIds?: readonly string[]
}

/** Where the fields lie that apply there. */
export function placesOfFields(context: CustomFieldContext): Record<CustomFieldScope, readonly string[]> {
  const { workspaceId, spaceId, listId, inheritedListIds = [], personalOwnerEmail, taskId } = context
  const known = (...places: (string | null | undefined)[]) => places.flatMap(place => place || [])
  return {
    workspace: known(workspaceId),
    space: known(spaceId),
    list: known(listId, ...inheritedListIds),
    personal: known(personalOwnerEmail),
    task: known(taskId, ...(context.ancestorTaskIds ?? [])),
  }
}

/** Those that apply there, in their order. */
export function resolveVisibleCustomFields<Field extends CustomFieldRecord>(
  fields: readonly Field[],
  context: CustomFieldContext,
) {
  const places = placesOfFields(context)
  return sortCustomFields(
    fields.filter(({ location_type, location_id }) => places[location_type].includes(location_id)),
  )
}

export const sortCustomFields = <Field extends CustomFieldRecord>(fields: readonly Field[]) =>
  fields.toSorted((one, other) => (one.order ?? 999) - (other.order ?? 999) || one.name.localeCompare(other.name))

/** Whether a list shows the field only because it takes over those of another one. */
export const isInheritedListField = (field: CustomFieldRecord, { listId, inheritedListIds }: CustomFieldContext) =>
  field.location_type === 'list' && field.location_id !== listId && !!inheritedListIds?.includes(field.location_id)

/** What a place says of the lists whose fields it shows too. */
export interface Inheriting {
  custom_field_inherit_from_list_id?: string | null
}

export const inheritedListIds = (...places: (Inheriting | null | undefined)[]) =>
  places.flatMap(place => place?.custom_field_inherit_from_list_id ?? [])

/** A name as a key: letters and digits of every script, with hyphens between the words. */
const slugOf = (name: string) =>
  name
    .toLowerCase()
    .split(/[^\p{L}\p{M}\p{N}]+/u)
    .filter(Boolean)
    .join('-')

/** The key of a new field. Tasks may still hold what stood in a deleted one that was called the same: this one begins empty. */
export const newFieldKey = (name: string, ending = Math.random().toString(36).slice(2, 10)) =>
  `${slugOf(name) || 'field'}-${ending}`

/** What a task holds in a field. One that came from a list with a copy of the field has it under the common key. */
export function fieldValueOf(
  task: Partial<Records['Task']>,
  { id, key, field_type, config }: Pick<CustomField, 'id' | 'key' | 'field_type' | 'config'>,
) {
  if (field_type === 'progress_auto') return progressOf(task)
  if (field_type === 'formula') return config?.formula ? compute(config.formula, task) : undefined
  const { custom_fields_values: values } = task
  return values?.[id] ?? (key ? values?.[key] : undefined)
}

/**
 * The same for those who know a field by its key alone, as rules do. `fields` are those of the task, as far as they are known. A box that
 * is not ticked says no, also one that was emptied.
 */
export function valueByKey(task: Partial<Records['Task']>, key: string, fields: readonly CustomField[] = []) {
  const field = fields.find(field => field.key === key || field.id === key)
  if (field?.field_type === 'checkbox') return fieldValueOf(task, field) || false
  if (field) return fieldValueOf(task, field) ?? undefined
  const { custom_fields_values: values = {} } = task
  return Object.hasOwn(values, key) ? values[key] : undefined
}

/** What a formula comes to for a task. What it asks for is no formula itself, so that it never goes in circles. */
function compute(formula: FormulaExpression, { custom_fields_values: values = {} }: Partial<Records['Task']>) {
  const result = evaluateFormula(formula, {
    numberOf(id, key) {
      const held = (name = '') => (Object.hasOwn(values, name) ? values[name] : undefined)
      const value = held(id) ?? held(key)
      return typeof value === 'number' ? toDecimal(value) : undefined
    },
  })
  return result ? Number(result) : undefined
}

/** How much of a task is done, by its subtasks and its checklists, out of 100. */
function progressOf({ subtask_count = 0, completed_subtask_count = 0, action_items = [] }: Partial<Records['Task']>) {
  const items = action_items.flatMap(checklist => checklist.items)
  const all = subtask_count + items.length
  return all ? Math.round((100 * (completed_subtask_count + items.filter(({ done }) => done).length)) / all) : undefined
}

/** The values of a task with another one in this field. An emptied one holds an empty text, or what stands under its key would show. */
export const withFieldValue = (
  { custom_fields_values }: Partial<TaskFields>,
  field: { id: string },
  value: unknown,
) => ({
  ...custom_fields_values,
  [field.id]: value ?? '',
})
