import type { Day } from '#common/core/days.ts'
import { isRoutineDueOn } from '#common/tasks/planner/isRoutineDueOn.ts'
import type { Changing } from '#server/core/feature.ts'
import { fixedId } from '#server/core/records/fixedId.ts'
import { createTask } from '#server/tasks/shared/changeTask.ts'

/** The mark and the task are stored together, so no day is left out, and a task that was deleted does not come back. */
export async function materializeRoutine({ routine_id, day }: { routine_id: string; day: Day }, c: Changing) {
  let isNew = false
  const routine = await c.asSystem.update('PersonalRoutine', routine_id, now => {
    isNew = isRoutineDueOn(now, day) && now.last_generated_on !== day
    return isNew ? { last_generated_on: day } : {}
  })
  if (!isNew) return routine
  const { title, priority = null } = routine
  const id = fixedId('routine', routine_id, day)
  await createTask(c, { id, title, priority, due_date: day, personal_list: true, is_private: true })
  return routine
}
