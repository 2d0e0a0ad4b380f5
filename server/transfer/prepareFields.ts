import type { RecordOf } from '#common/core/records.ts'
import { shorten } from '#common/core/text/plainText.ts'
import { type CustomField, newFieldKey, resolveVisibleCustomFields } from '#common/fields/customFields.ts'
import { customFieldLocationPayload } from '#common/fields/fieldPlacement.ts'
import type { ImportPlan } from '#common/transfer/importPlan.ts'
import {
  type Notation,
  parseImportDay,
  parseImportFlag,
  parseImportList,
  parseImportNumber,
  textOf,
} from '#common/transfer/importValues.ts'
import type { Import } from '#server/transfer/openImport.ts'

type List = Pick<RecordOf<'List'>, 'id' | 'space_id'>
type Values = Record<string, string>

/** Long ones are cut when they are stored, and found again when the same file comes once more. */
const shortName = (name: string) => shorten(name, 200)
const nameKey = (name: string) => shortName(name).trim().replace(/\s+/g, ' ').toLowerCase()

const numbers = ['number', 'rating', 'progress_manual']
const lists = ['labels', 'people']
/** These hold more than words, and some of them nobody may write down but the application itself. */
const closed = [
  'registration_number',
  'signature',
  'voting',
  'formula',
  'progress_auto',
  'progress_updates',
  'files',
  'tasks',
  'relationship',
  'action_items',
  'money',
  'button',
]

/** What a cell says in a field of this type, or undefined if it cannot say that there. */
function valueIn({ field_type }: CustomField, text: string, notation: Notation): unknown {
  if (closed.includes(field_type)) return undefined
  if (numbers.includes(field_type)) return parseImportNumber(text, notation)
  if (field_type === 'date') return parseImportDay(text, notation) ?? undefined
  if (field_type === 'checkbox') return parseImportFlag(text)
  return lists.includes(field_type) ? parseImportList(text, { commas: true }).map(textOf) : text
}

/**
 * Sees to it that each list has the fields for which its tasks bring values. Answers how the cells of a task are stored there, and which do not fit.
 */
export async function prepareFields(
  { change, workspace }: Import,
  tasks: readonly { list: List; custom: Values }[],
  { fieldTypes, notations }: Pick<ImportPlan, 'fieldTypes' | 'notations'>,
) {
  const wanted = new Map<string, { list: List; names: Set<string> }>()
  for (const { list, custom } of tasks) {
    const names = Object.keys(custom)
    if (!names.length) continue
    const known = wanted.get(list.id) ?? { list, names: new Set() }
    wanted.set(list.id, known)
    for (const name of names) known.names.add(name)
  }
  const fieldsOf = new Map<string, Map<string, CustomField>>()
  if (wanted.size)
    await change(async c => {
      const fields = await c.asSystem.list('CustomField', { limit: 10_000 })
      for (const { list, names } of wanted.values()) {
        const context = { workspaceId: workspace, spaceId: list.space_id, listId: list.id }
        const own = new Map(resolveVisibleCustomFields(fields, context).map(field => [nameKey(field.name), field]))
        fieldsOf.set(list.id, own)
        for (const name of names) {
          if (own.has(nameKey(name))) continue
          // The same column has the same key in each list, so that a task keeps its value when it moves.
          const twin = fields.find(field => nameKey(field.name) === nameKey(name))
          const field = await c.asSystem.create('CustomField', {
            name: shortName(name),
            field_type: fieldTypes[name] ?? 'text',
            key: twin?.key ?? newFieldKey(name),
            order: own.size,
            ...customFieldLocationPayload('list', context),
          })
          fields.push(field)
          own.set(nameKey(name), field)
        }
      }
    })
  return (list: List | undefined, custom: Values) => {
    const values: Record<string, unknown> = {}
    const misfits: string[] = []
    for (const [name, text] of Object.entries(custom)) {
      const field = fieldsOf.get(list?.id ?? '')?.get(nameKey(name))
      const value = field && valueIn(field, text, notations[name]!)
      if (value === undefined) misfits.push(`${name}: ${text}`)
      else values[field!.id] = value
    }
    return { values, misfits }
  }
}
export type ValuesOf = Awaited<ReturnType<typeof prepareFields>>
