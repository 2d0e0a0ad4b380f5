import { type CustomField, type CustomFieldContext, newFieldKey } from '#common/fields/customFields.ts'
import { type FormulaInput, withInputs } from '#common/fields/formula.ts'
import type { CustomFieldRecord, CustomFieldScope } from '#common/fields/records.ts'

/** What is missing before a field can apply to such a scope, or an empty text. */
export function customFieldScopeError(scope: CustomFieldScope, context: CustomFieldContext) {
  if (!context.workspaceId) return 'A workspace is required for every custom field.'
  if (scope === 'personal' && !context.personalOwnerEmail) return 'Choose your Personal List for this custom field.'
  if (scope === 'space' && !context.spaceId) return 'Choose a space for this custom field.'
  if (scope === 'list' && !context.listId) return 'Choose a list for this custom field.'
  if (scope === 'task' && !context.taskId) return 'Choose a task for this custom field.'
  return ''
}

/** What a field says of its place. */
export function customFieldLocationPayload(scope: CustomFieldScope, context: CustomFieldContext) {
  const error = customFieldScopeError(scope, context)
  if (error) throw new Error(error)
  const { workspaceId, spaceId = null, listId = null, taskId = null, personalOwnerEmail } = context
  const location_id = {
    workspace: workspaceId,
    space: spaceId,
    list: listId,
    personal: personalOwnerEmail,
    task: taskId,
  }[scope]!
  const isInside = (...scopes: CustomFieldScope[]) => scopes.includes(scope)
  return {
    location_type: scope,
    location_id,
    space_id: isInside('space', 'list', 'task') ? spaceId : null,
    list_id: isInside('list', 'task') ? listId : null,
    task_id: isInside('task') ? taskId : null,
  } satisfies Partial<CustomFieldRecord>
}

/** The same field for another place. It has the same key, so that tasks keep its value when they move there. */
const customFieldCopyPayload = (
  {
    id,
    name,
    key,
    field_type,
    options = [],
    is_required = false,
    config = {},
    registration,
    source_field_id,
  }: CustomField,
  scope: CustomFieldScope,
  context: CustomFieldContext,
  order = 999,
): CustomFieldRecord => ({
  name,
  key: key || newFieldKey(name, source_field_id || id),
  field_type,
  options,
  is_required,
  config,
  ...(registration && { registration }),
  order,
  source_field_id: source_field_id || id,
  ...customFieldLocationPayload(scope, context),
})

const sourceOf = ({ id, source_field_id }: CustomField) => source_field_id || id

/** What a formula says to count with a field. */
export const formulaInput = ({ id, key }: Pick<CustomField, 'id' | 'key'>): FormulaInput => ({
  property: id,
  ...(key && { key }),
})

interface Copying {
  /** Where they are to apply. */
  context: CustomFieldContext
  /** The same as that of each field, unless it is said. */
  scope?: CustomFieldScope
  /** Those that apply there already. */
  placed: readonly CustomField[]
  /** Those with which formulas may count. */
  known: readonly CustomField[]
  order?: number
  newId: () => string
}

/**
 * These fields for another place, in which formulas count with the fields that apply there. What they need and is missing there comes along,
 * before them.
 */
export function copyCustomFields(
  fields: readonly CustomField[],
  { context, scope, placed, known, order, newId }: Copying,
) {
  const copies = new Map<string, CustomFieldRecord & { id: string }>()
  function copy(field: CustomField) {
    const made = copies.get(field.id)
    if (made) return made
    const payload = customFieldCopyPayload(
      field,
      scope ?? field.location_type,
      context,
      order ?? field.order ?? undefined,
    )
    const next = { ...payload, id: newId() }
    const formula = field.config?.formula
    if (formula) next.config = { ...field.config, formula: withInputs(formula, inputFor) }
    copies.set(field.id, next)
    return next
  }
  function inputFor(property: string) {
    const source = known.find(({ id }) => id === property)
    if (!source) return { property }
    const isSame = (other: CustomField) => sourceOf(other) === sourceOf(source)
    const there = placed.find(({ id }) => id === property) ?? placed.find(isSame)
    return formulaInput(there ?? copy(fields.find(isSame) ?? source))
  }
  for (const field of fields) copy(field)
  return [...copies.values()]
}

/** Whether a place has the same field already: of this name and type. */
export const isFieldPlaced = (fields: readonly CustomFieldRecord[], wanted: CustomFieldRecord) =>
  fields.some(
    field =>
      field.name.trim().toLowerCase() === wanted.name.trim().toLowerCase() &&
      field.field_type === wanted.field_type &&
      field.location_type === wanted.location_type &&
      field.location_id === wanted.location_id,
  )
