import { useMemo } from 'react'
import { useText } from '#client/time/timesheet/copy.ts'
import { usePlaces } from '#client/ui/destination/usePlaces.ts'
import type { WorkedTask } from '#common/time/timesheet.ts'

export interface WorkedTaskNames {
  titleOf: (task: WorkedTask) => string
  listOf: (task: WorkedTask) => string
  spaceOf: (task: WorkedTask) => string
}

/** What tasks and their places are called, also if they are gone or closed to the person. */
export function useWorkedTasks(): WorkedTaskNames {
  const t = useText()
  const { spaces, lists } = usePlaces()
  return useMemo(() => {
    const listNames = new Map(lists.map(({ id, name }) => [id, name]))
    const spaceNames = new Map(spaces.map(({ id, name }) => [id, name]))
    return {
      titleOf: ({ title, isClosedToMe }) =>
        title || t(isClosedToMe ? 'Restricted task' : title === undefined ? 'Deleted task' : 'Untitled task'),
      listOf: ({ list_id }) => listNames.get(list_id ?? '') ?? t('Unknown list'),
      spaceOf: ({ space_id }) => spaceNames.get(space_id ?? '') ?? t('Unknown space'),
    }
  }, [t, lists, spaces])
}
