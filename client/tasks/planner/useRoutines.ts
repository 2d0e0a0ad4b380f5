import { useEffect } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { materializeRoutine } from '#client/tasks/planner/data.ts'
import type { Day } from '#common/core/days.ts'
import { isRoutineDueOn } from '#common/tasks/planner/isRoutineDueOn.ts'

/** The routines of a person, the newest first. Those that are due today get their task as soon as somebody looks. */
export function useRoutines(today: Day) {
  const { records: routines, ...state } = useRecords('PersonalRoutine', {
    query: { active: true },
    sort: '-created_date',
    limit: 100,
  })
  const due = routines.filter(
    routine =>
      routine.record_revision && // else it is on its way to the server
      routine.last_generated_on !== today &&
      isRoutineDueOn(routine, today),
  )
  const ids = due.map(({ id }) => id).join(' ')
  useEffect(() => {
    for (const id of ids.split(' '))
      if (id)
        materializeRoutine(id, today).catch(error =>
          // It is tried again when somebody looks the next time.
          console.warn('Recurring routine could not be materialized:', error),
        )
  }, [ids, today])
  return { routines, ...state }
}
