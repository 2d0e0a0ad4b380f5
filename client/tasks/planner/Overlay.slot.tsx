import { useEffect } from 'react'
import { useToday } from '#client/core/text/clock.ts'
import { materializeRoutine } from '#client/tasks/planner/data.ts'
import { useRoutines } from '#client/tasks/planner/useRoutines.ts'
import { isRoutineDueOn } from '#common/tasks/planner/isRoutineDueOn.ts'

/** On whichever page a person begins their day, the routines that are due get their tasks. */
export default function RoutineCompanion() {
  const today = useToday()
  const due = useRoutines().records.filter(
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
          // It is tried again at the next start.
          console.warn('Recurring routine could not be materialized:', error),
        )
  }, [ids, today])
  return null
}
