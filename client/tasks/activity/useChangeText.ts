import { useMemo } from 'react'
import type { usePeople } from '#client/chat/shared/usePeople.ts'
import { useTaskPriorities } from '#client/core/tasks/useTaskPriorities.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useSprints } from '#client/sprints/shared/useSprints.ts'
import { useSprintUse } from '#client/sprints/shared/useSprintUse.ts'
import type { Change } from '#client/tasks/activity/timeline.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { useAllCustomFields, useTaskFields } from '#client/tasks/fields/useCustomFields.ts'
import { usePlaces } from '#client/ui/destination/usePlaces.ts'
import { useTaskTypes } from '#client/ui/status/useTaskTypes.tsx'
import { describeChange } from '#common/tasks/activity/describeChange.ts'

/** Says what was done to the open task, in words that follow somebody's name. */
export function useChangeText(people: ReturnType<typeof usePeople>) {
  const { language } = useLanguage()
  const { task, statuses } = useTaskDetail()
  const { lists } = usePlaces(task.workspace_id ?? undefined)
  const own = useTaskFields(task)
  const { records: all } = useAllCustomFields(task.workspace_id)
  const priorities = useTaskPriorities(task)
  const { labelOf: typeNameOf } = useTaskTypes(task.workspace_id)
  const { hasSprints } = useSprintUse(task)
  const { records: sprints } = useSprints(hasSprints ? task.space_id : null, task.workspace_id ?? undefined)
  return useMemo(() => {
    // A task may have been in another list, with other fields.
    const customFields = [...new Map([...all, ...own].map(field => [field.id, field])).values()]
    const nameOf = (email: string) => people(email).name
    const listNameOf = (id: string) => lists.find(list => list.id === id)?.name
    const sprintNameOf = (id: string) => sprints.find(sprint => sprint.id === id)?.name
    const around = { language, statuses, nameOf, listNameOf, typeNameOf, sprintNameOf, customFields, priorities }
    return (change: Change) => describeChange(change, around)
  }, [language, statuses, people, lists, typeNameOf, sprints, own, all, priorities])
}
