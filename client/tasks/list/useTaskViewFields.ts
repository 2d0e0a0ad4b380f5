import { useMemo } from 'react'
import { fieldKindOf } from '#client/tasks/fields/fieldTypes.ts'
import { useAllCustomFields, useCustomFields } from '#client/tasks/fields/useCustomFields.ts'
import { usePlaces } from '#client/ui/destination/usePlaces.ts'
import { type CustomField, type CustomFieldContext, inheritedListIds } from '#common/fields/customFields.ts'
import { nameApart } from '#common/spaces/nameApart.ts'
import { TASK_VIEW_FIELDS, type TaskViewField } from '#common/tasks/viewPreferences.ts'

/** Of fields that share a name, each says where it is from. */
export function columnsApart(fields: readonly CustomField[], placeNames: ReadonlyMap<string, string>) {
  const names = fields.map(({ name }) => name)
  const isAlone = (name: string) => names.indexOf(name) === names.lastIndexOf(name)
  return fields.map(field => columnOf(field, isAlone(field.name) ? undefined : placeNames.get(field.location_id)))
}

/** `place` tells it from others of its name. */
export const columnOf = ({ id, key, name, field_type, config }: CustomField, place?: string): TaskViewField => {
  const label = place ? `${name} · ${place}` : name
  return { id: `custom:${id}`, en: label, fa: label, tr: label, fieldType: field_type, key, config }
}

/**
 * All columns that tasks can have at a place: those of every list, and one for each of the place's custom fields. Where the
 * tasks of several lists stand together, each of these lists adds its own.
 */
export function useTaskViewFields(place: CustomFieldContext) {
  const { workspaceId, spaceId, listId } = place
  const { fields: ofList } = useCustomFields(listId ? place : null)
  const { records: all } = useAllCustomFields(workspaceId)
  const { spaces, folders, lists } = usePlaces(workspaceId ?? undefined, !!listId)
  return useMemo(() => {
    const isUsable = ({ field_type }: CustomField) => !!fieldKindOf(field_type)
    if (listId) {
      const customFields = ofList.filter(isUsable)
      return { catalogue: [...TASK_VIEW_FIELDS, ...customFields.map(field => columnOf(field))], customFields }
    }
    const inSpace = lists.filter(list => list.space_id === spaceId)
    const around = [...spaces.filter(({ id }) => id === spaceId), ...folders.filter(each => each.space_id === spaceId)]
    const reached = new Set([workspaceId, spaceId, ...inSpace.map(({ id }) => id), ...inheritedListIds(...around)])
    const customFields = all.filter(field => isUsable(field) && (!spaceId || reached.has(field.location_id)))
    const names = nameApart(lists, [...spaces, ...folders])
    const places = new Map([...spaces.map(({ id, name }) => [id, name] as const), ...names])
    return { catalogue: [...TASK_VIEW_FIELDS, ...columnsApart(customFields, places)], customFields }
  }, [workspaceId, spaceId, listId, ofList, all, spaces, folders, lists])
}
