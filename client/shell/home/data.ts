import { entities } from '#client/core/data/entities.ts'
import { asRequest } from '#client/core/requests/asRequest.ts'
import { toDayKey } from '#common/core/days.ts'
import type { Draft, Patch, RecordOf } from '#common/core/records.ts'
import type { TaskFields } from '#common/tasks/records.ts'
import { isDoneStatus } from '#common/tasks/statusProgress.ts'
import type { StatusRecord } from '#common/tasks/statusVocabulary.ts'

/** Puts something into the personal list of this person, where nobody else finds it, for today. */
export const captureTask = (title: string, email: string, fields?: Pick<TaskFields, 'custom_fields_values'>) =>
  entities.Task.create({
    ...fields,
    title,
    name: title,
    priority: null,
    due_date: toDayKey(new Date()),
    personal_list: true,
    personal_list_owner_email: email,
    is_private: true,
    is_completed: false, // so that it is among the open ones before the server has said so
  })

export const dropTasks = (tasks: readonly RecordOf<'Task'>[]) =>
  Promise.all(tasks.map(task => entities.Task.delete(task.id, { __taskBase: { ...task } })))

/** Sets a task to what means "done" among the statuses of its list. */
export function completeTask(task: RecordOf<'Task'>, statuses: readonly StatusRecord[]) {
  const done = statuses.find(isDoneStatus)
  return entities.Task.update(task.id, { status: done?.value ?? 'done', __taskBase: { ...task } })
}

/** Takes that back. */
export const reopenTask = ({ id, status }: RecordOf<'Task'>) => entities.Task.update(id, { status })

const createGoal = asRequest(
  'GOAL',
  (goal: Draft<'PersonalGoal'>) => entities.PersonalGoal.create(goal),
  ({ title }) => ({ name: title }),
)

export const addGoal = (title: string, owner_email: string) =>
  createGoal({ title, owner_email, progress: 0, status: 'active' })

export const changeGoal = (id: string, patch: Patch<'PersonalGoal'>) => entities.PersonalGoal.update(id, patch)

export const deleteGoal = (id: string) => entities.PersonalGoal.delete(id)
