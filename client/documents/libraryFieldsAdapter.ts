import { newClientRequestId } from '#client/core/data/newClientRequestId.ts'
import { refusalStatus } from '#client/core/http/requestErrors.ts'
import { readLibraryFields, saveLibraryFields } from '#client/documents/data.ts'
import { textIn } from '#client/documents/shared/copy.ts'
import type { CustomFieldDataAdapter } from '#client/tasks/shared/openCustomFieldManager.ts'
import { DOCUMENT_FIELD_TYPES, MOST_FIELDS } from '#common/documents/details.ts'
import type { LibraryFieldSet } from '#common/documents/functions.ts'
import type { LibraryField } from '#common/documents/records.ts'

/** Lets the manager of custom fields edit those of a library. Each change is based on the set as it was last seen. */
export function libraryFieldsAdapter(library_id: string, canManage: boolean): CustomFieldDataAdapter {
  const t = textIn()
  let held: LibraryFieldSet = { fields: [], fieldRevision: 0 }

  async function load() {
    held = await readLibraryFields({ library_id, __fresh: true })
    return held.fields
  }
  async function store(fields: LibraryField[]) {
    try {
      held = await saveLibraryFields({ library_id, fieldRevision: held.fieldRevision, fields })
    } catch (error) {
      if (refusalStatus(error) === 409) await load() // the next change begins with what others have made of it
      throw error
    }
  }
  const change = (id: string, patch: Partial<LibraryField>) =>
    store(held.fields.map(field => (field.id === id ? { ...field, ...patch } : field)))

  return {
    canManage,
    limit: MOST_FIELDS,
    types: DOCUMENT_FIELD_TYPES,
    scopeLabel: t('This library'),
    description: t(
      'Shared properties for every file and folder in this library. Removing a field archives it; saved values can be restored.',
    ),
    load,
    save: (id, patch) =>
      id ? change(id, patch) : store([...held.fields, { ...patch, id: newClientRequestId('field'), archived: false }]),
    remove: id => change(id, { archived: true }),
    restore: id => change(id, { archived: false }),
    reorder: ids => {
      const named = ids.flatMap(id => held.fields.find(field => field.id === id) ?? [])
      return store([...named, ...held.fields.filter(({ archived }) => archived)])
    },
  }
}
