import type { InputOf } from '#common/core/functions.ts'
import { fieldValueOf, withFieldValue } from '#common/fields/customFields.ts'
import { withVote } from '#common/fields/fieldValues.ts'
import type * as functions from '#common/fields/functions.ts'
import { taskCapabilities } from '#common/tasks/taskCapabilities.ts'
import { forbidden, wrongInput } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { changeTask } from '#server/tasks/shared/changeTask.ts'
import { standingOn } from '#server/tasks/shared/standingOn.ts'

/** Counts a vote together with those that others give at the same moment. */
export async function voteInField(input: InputOf<typeof functions.voteInField>, c: Changing) {
  const { task_id, field_id: id, vote } = input
  const standing = await standingOn(c, task_id)
  // Whoever may only comment can vote, but not change what other fields hold.
  const field = await c.asSystem.get('CustomField', id)
  if (field.field_type !== 'voting') throw wrongInput('Nobody votes in this field.')
  return changeTask(c, task_id, task => {
    if (!taskCapabilities(task, standing).canComment) throw forbidden()
    const votes = withVote(fieldValueOf(task, field), c.caller.email, vote)
    return { custom_fields_values: withFieldValue(task, field, votes) }
  })
}
