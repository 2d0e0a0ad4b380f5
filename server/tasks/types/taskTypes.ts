import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type * as functions from '#common/tasks/types/functions.ts'
import { DEFAULT_TASK_TYPES, sameTaskType } from '#common/tasks/types/taskTypes.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import { notFound, wrongInput } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { taskTypeExists } from '#server/tasks/errors.ts'

type TaskType = RecordOf<'TaskType'>

/** All types of the workspace, which nobody else changes until this is over. None of them but `own` has this name. */
async function takeTypes(c: Changing, name: string, own?: string) {
  await waitForTurn(c.queries, `task types of ${c.caller.workspace}`)
  const types = await c.asSystem.list('TaskType', { limit: 10_000 })
  if (types.some(type => type.id !== own && sameTaskType(type.name, name))) throw taskTypeExists(name)
  return types
}

/** Tasks may still say the former name of a type: then a new one of this name needs a value of its own. */
function freeValue(name: string, types: readonly TaskType[]) {
  let value = name
  for (let count = 2; types.some(type => sameTaskType(type.value, value)); count++) value = `${name} ${count}`
  return value
}

export async function addTaskType(input: InputOf<typeof functions.addTaskType>, c: Changing) {
  const { name, icon = DEFAULT_TASK_TYPES[0].icon, category = 'General', description = '' } = input
  const value = freeValue(name, await takeTypes(c, name))
  return c.asSystem.create('TaskType', { name, value, icon, category, description, is_default: false })
}

export async function updateTaskType(
  { type_id, base, ...form }: InputOf<typeof functions.updateTaskType>,
  c: Changing,
) {
  const types = await takeTypes(c, form.name, type_id)
  if (!types.some(({ id }) => id === type_id)) throw notFound()
  return c.asSystem.update('TaskType', type_id, form, base)
}

export async function deleteTaskType({ type_id }: { type_id: string }, c: Changing) {
  const { is_default } = await c.get('TaskType', type_id)
  if (is_default) throw wrongInput('This task type belongs to every workspace.')
  await c.asSystem.remove('TaskType', type_id)
  return { id: type_id }
}
