import type { InputOf } from '#common/core/functions.ts'
import type { confirmAICapture as declared } from '#common/tasks/capture/functions.ts'
import { once } from '#server/core/door/ledger.ts'
import { wrongInput } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { createTask } from '#server/tasks/shared/changeTask.ts'

/** Whoever never got the answer confirms again, perhaps with another list by then: there is still one task. */
export function confirmAICapture(input: InputOf<typeof declared>, c: Changing) {
  const { workspace_id, proposal_json, chosen_list_id: list_id, source_ref_id, custom_fields_values } = input
  if (workspace_id !== c.caller.workspace) throw wrongInput('This belongs to another workspace.')
  const { title, description, priority, dueDate: due_date } = proposal_json
  const add = () => createTask(c, { title, description, priority, due_date, list_id, custom_fields_values })
  return once(c, source_ref_id, null, add, 'TASK_CAPTURE')
}
