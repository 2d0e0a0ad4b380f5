import { supportCategoryName } from '#common/support/categories.ts'
import type { NewSupportCase } from '#common/support/functions.ts'
import { forbidden, wrongInput } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { PLATFORM } from '#server/core/platform.ts'
import { findWorkspaces } from '#server/core/reach/people.ts'
import type { Settings } from '#server/core/settings.ts'
import { openingIdOf } from '#server/support/describeCase.ts'
import { readCategories } from '#server/support/readCase.ts'
import { createCaseTask, teamsFor } from '#server/support/staffWorkspace.ts'
import { announceCase, tellStaff } from '#server/support/tellOfCase.ts'
import { note, openFiles } from '#server/support/writeMessage.ts'

/** Takes a question from somebody in a workspace, and gives it to the staff as a task. */
export async function openNewCase(c: Changing, input: NewSupportCase, settings: Settings) {
  const { workspace_id, title, description, category, attachments = [] } = input
  if (!(await findWorkspaces(c.queries, c.caller.account)).includes(workspace_id)) throw forbidden()
  const { items } = await readCategories(c)
  const chosen = items.find(({ id }) => id === category)
  if (!chosen || chosen.retired) throw wrongInput('Please choose another category.')

  const id = crypto.randomUUID()
  const question = { id, title, description, category }
  const task = await createCaseTask(c, settings, question, supportCategoryName(category, items)[0])
  const record = await c.systemIn(PLATFORM).create('SupportCase', {
    id,
    title,
    category,
    customer_workspace_id: workspace_id,
    requester_id: c.caller.account,
    requester_email: c.caller.email,
    task_id: task.id,
    team: teamsFor(category).at(-1)!,
  })
  const opening = await note(c, id, {
    id: openingIdOf(id),
    kind: 'SUPPORT_MESSAGE',
    is_staff: false,
    body: description,
    attachments,
  })
  await openFiles(c, record, opening, attachments, settings)
  await tellStaff(c, record, description, null, settings)
  announceCase(c, record)
  return { id }
}
