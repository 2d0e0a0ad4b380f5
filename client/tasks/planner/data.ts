import { publishEntityChange } from '#client/core/data/changes.ts'
import { entities } from '#client/core/data/entities.ts'
import { newClientRequestId } from '#client/core/data/newClientRequestId.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import { asRequest } from '#client/core/requests/asRequest.ts'
import type { Day } from '#common/core/days.ts'
import type { InputOf } from '#common/core/functions.ts'
import type { Draft, Records } from '#common/core/records.ts'
import * as functions from '#common/tasks/planner/functions.ts'

const calls = callable(functions)

let lastToggle: Promise<unknown> = Promise.resolve()

/** One after the other, so that three quick clicks end as they look. Resolves when all views have the plan as it is stored. */
export function toggleTaskInDailyPlan(change: InputOf<typeof functions.toggleTaskInDailyPlan>) {
  const toggle = async () => {
    const plan = await calls.toggleTaskInDailyPlan(change)
    publishEntityChange('DailyPlan', 'updated', plan, 'confirmed', newClientRequestId('plan'))
  }
  const toggling = lastToggle.then(toggle, toggle)
  lastToggle = toggling
  return toggling
}

export async function materializeRoutine(routine_id: string, day: Day) {
  const routine = await calls.materializeRoutine({ routine_id, day })
  publishEntityChange('PersonalRoutine', 'updated', routine, 'confirmed', newClientRequestId('routine'))
}

const createRoutine = asRequest(
  'ROUTINE',
  (routine: Draft<'PersonalRoutine'>) => entities.PersonalRoutine.create(routine),
  ({ title }) => ({ name: title }),
)

/** A weekly one comes back on the weekday of `today`. */
export const createPersonalRoutine = (title: string, cadence: Records['PersonalRoutine']['cadence'], today: Day) =>
  createRoutine({
    title,
    cadence,
    weekday: new Date(today).getUTCDay(),
    estimate_minutes: 30,
    priority: null,
    active: true,
  })

export const setRoutineActive = (id: string, active: boolean) => entities.PersonalRoutine.update(id, { active })
