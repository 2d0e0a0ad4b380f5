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
    if (!ids) return
    const make = () => {
      for (const id of ids.split(' '))
        materializeRoutine(id, today).catch(error =>
          console.warn('Recurring routine could not be materialized:', error),
        )
    }
    make()
    window.addEventListener('ririda:realtime-connected', make) // what has failed for want of a connection
    return () => window.removeEventListener('ririda:realtime-connected', make)
  }, [ids, today])
  return null
}
