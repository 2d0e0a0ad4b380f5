import { useRef } from 'react'
import { missingFields } from '#client/tasks/fields/missingFields.ts'
import { useCustomFields } from '#client/tasks/fields/useCustomFields.ts'
import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { CustomField, CustomFieldContext } from '#common/fields/customFields.ts'
import type { TaskFields } from '#common/tasks/records.ts'

/** By the ids of the fields. */
export type RequiredValues = Record<string, unknown>

export interface RequiredQuestion {
  place: CustomFieldContext
  fields: readonly CustomField[]
  /** How many tasks are about to be made. They all get the same values. */
  count: number
  /** Null if the person makes none after all. */
  onAnswer: (values: RequiredValues | null) => void
}

const openRequiredFields = createDialog<RequiredQuestion>(() => import('#client/tasks/fields/RequiredFields.tsx'))

/** Tells whether a task that begins with these values would lack a field that it must have. */
export function useLacksFields(place: CustomFieldContext) {
  const { fields } = useCustomFields(place)
  return ({ custom_fields_values }: Partial<TaskFields>) => missingFields(fields, custom_fields_values).length > 0
}

/**
 * Makes tasks of their titles, where people write nothing else. If such a task must have some fields, they are asked for first,
 * once for all of them. Answers for each title; null if the person makes none after all.
 */
export function useRequiredFields(place: CustomFieldContext) {
  const { fields } = useCustomFields(place)
  const asking = useRef<Promise<RequiredValues | null>>(undefined)
  async function ask(missing: readonly CustomField[], count: number) {
    await openRequiredFields.preload() // else the titles would be lost with the question
    return new Promise<RequiredValues | null>(onAnswer =>
      openRequiredFields({ place, fields: missing, count, onAnswer }),
    )
  }
  return <Task>(
    titles: readonly string[],
    add: (title: string, fields?: { custom_fields_values: RequiredValues }) => Promise<Task>,
  ): Promise<Task | null>[] => {
    const missing = missingFields(fields)
    if (!missing.length) return titles.map(title => add(title))
    // Whoever writes on before the question is there answers it for those titles, too.
    const asked = (asking.current ??= ask(missing, titles.length).finally(() => (asking.current = undefined)))
    return titles.map(async title => {
      const values = await asked
      return values && add(title, { custom_fields_values: values })
    })
  }
}

/** Where the subtasks of a task lie. */
export const placeOfSubtasks = ({
  id,
  workspace_id,
  space_id,
  list_id,
  parent_task_id,
  personal_list_owner_email,
}: RecordOf<'Task'>): CustomFieldContext => ({
  workspaceId: workspace_id,
  spaceId: space_id,
  listId: list_id,
  personalOwnerEmail: personal_list_owner_email,
  ancestorTaskIds: parent_task_id ? [id, parent_task_id] : [id],
})
