import { useEffect, useMemo, useState } from 'react'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useSurroundings } from '#client/core/tasks/useSurroundings.ts'
import { listTaskFields } from '#client/tasks/fields/data.ts'
import type { RecordOf } from '#common/core/records.ts'
import {
  type CustomField,
  type CustomFieldContext,
  inheritedListIds,
  resolveVisibleCustomFields,
} from '#common/fields/customFields.ts'

/** All fields of a workspace that the person may see. Every screen shares them. */
export function useAllCustomFields(workspaceId: string | null | undefined) {
  const { records, ...state } = useRecords(
    'CustomField',
    { sort: 'order', limit: 500 },
    { isWhole: true, workspaceId: workspaceId ?? undefined },
  )
  const { fields } = useSurroundings(workspaceId)
  return { ...state, records: useMemo(() => (fields.length ? [...records, ...fields] : records), [records, fields]) }
}

/** The fields that apply at a place, in their order. Without a place there are none. */
export function useCustomFields(context: CustomFieldContext | null) {
  const { record: list } = useRecord('List', context?.listId)
  const spaceId = context?.spaceId ?? list?.space_id
  // What partners share lies in their workspace, whichever is open.
  const workspaceId = list?.workspace_id ?? context?.workspaceId
  const { records, isLoading } = useAllCustomFields(workspaceId)
  const around = useSurroundings(workspaceId)
  const { record: space = around.spaces.find(({ id }) => id === spaceId) } = useRecord('Space', spaceId)
  const folderId = context?.folderId ?? list?.folder_id
  const { record: folder = around.folders.find(({ id }) => id === folderId) } = useRecord('Folder', folderId)
  const key = JSON.stringify({ ...context, workspaceId, spaceId, inheritedListIds: inheritedListIds(space, folder) })
  return useMemo(() => {
    const place = JSON.parse(key) as CustomFieldContext
    const { inheritedListIds = [] } = place
    return { fields: resolveVisibleCustomFields(records, place), inheritedListIds, isLoading }
  }, [records, key, isLoading])
}

/** Whose personal list a task lies in. */
const ownerOf = ({ personal_list, personal_list_owner_email }: RecordOf<'Task'>) =>
  personal_list ? personal_list_owner_email : null

/** The fields of one task. */
export function useTaskFields(task: RecordOf<'Task'>) {
  const { user } = useAuth()
  const { id, workspace_id, space_id, list_id, parent_task_id } = task
  const { record: list, isLoading } = useRecord('List', list_id)
  const { fields } = useCustomFields({
    workspaceId: workspace_id,
    spaceId: space_id,
    listId: list_id,
    personalOwnerEmail: ownerOf(task) ?? (task.personal_list ? user?.email : null),
    taskId: id,
    ancestorTaskIds: parent_task_id ? [parent_task_id] : [],
  })
  const { records: all } = useAllCustomFields(workspace_id)
  // Whoever was only given the task does not see the fields of its list. And of the tasks around it only the next is known.
  const isPartial =
    (!!list_id && !list && !isLoading) || (!!parent_task_id && all.some(field => field.location_type === 'task'))
  const others = useFieldsFromServer(isPartial ? id : null)
  return useMemo(() => {
    const known = new Set(fields.map(field => field.id))
    return [...fields, ...others.filter(other => !known.has(other.id))]
  }, [fields, others])
}

const none: CustomField[] = []

function useFieldsFromServer(taskId: string | null) {
  const [answer, setAnswer] = useState<{ taskId: string; fields: CustomField[] }>()
  useEffect(() => {
    if (!taskId) return
    let isCurrent = true
    listTaskFields(taskId).then(
      fields => isCurrent && setAnswer({ taskId, fields }),
      () => {}, // those that are known here stay
    )
    return () => void (isCurrent = false)
  }, [taskId])
  return answer?.taskId === taskId ? answer.fields : none
}
