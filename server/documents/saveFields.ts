import type { InputOf } from '#common/core/functions.ts'
import { isSame } from '#common/core/isSame.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { LibraryFieldSet, saveLibraryFields } from '#common/documents/functions.ts'
import type { LibraryField } from '#common/documents/records.ts'
import { renamedOptions } from '#common/fields/fieldValues.ts'
import type { Changing } from '#server/core/feature.ts'
import { fieldsChanged } from '#server/documents/errors.ts'

/** All that lies in a library gets the new names of options that it has chosen. */
export async function saveFields(
  { library_id, fieldRevision, fields }: InputOf<typeof saveLibraryFields>,
  c: Changing,
): Promise<LibraryFieldSet> {
  let before: LibraryField[] = []
  const saved = await c.asSystem.update('DocumentLibrary', library_id, ({ field_revision = 0, fields: known = [] }) => {
    if (field_revision !== fieldRevision) throw fieldsChanged()
    before = known
    return { fields, field_revision: fieldRevision + 1 }
  })
  await renameOptions(c, saved, before, fields)
  return { fields: saved.fields ?? [], fieldRevision: saved.field_revision ?? 0 }
}

async function renameOptions(
  c: Changing,
  library: RecordOf<'DocumentLibrary'>,
  before: LibraryField[],
  after: LibraryField[],
) {
  const renamed = after.flatMap(({ id, options = [] }) => {
    const names = new Map(Object.entries(renamedOptions(before.find(field => field.id === id)?.options ?? [], options)))
    return names.size ? [{ id, names }] : []
  })
  if (!renamed.length) return
  const rename = (values: Record<string, unknown> = {}) => {
    const next = { ...values }
    for (const { id, names } of renamed) {
      const nameOf = (value: unknown) => names.get(value as string) ?? value
      const value = values[id]
      if (value !== undefined) next[id] = Array.isArray(value) ? value.map(nameOf) : nameOf(value)
    }
    return next
  }
  // Nobody has given an item another value: its history says nothing of this.
  const quietly = c.because({ isQuiet: true }).asSystem
  const inside = { query: { library_id: library.id }, projection: 'document_list', limit: 100_000 }
  const items = {
    DocumentLibrary: [library],
    DocumentFolder: await c.asSystem.list('DocumentFolder', inside),
    DocumentEntry: await c.asSystem.list('DocumentEntry', inside),
  }
  for (const kind of ['DocumentLibrary', 'DocumentFolder', 'DocumentEntry'] as const)
    for (const { id, field_values } of items[kind])
      if (field_values && !isSame(rename(field_values), field_values))
        await quietly.update(kind, id, now => ({ field_values: rename(now.field_values) }))
}
