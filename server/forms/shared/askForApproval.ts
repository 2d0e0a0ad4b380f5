import type { RecordOf } from '#common/core/records.ts'
import type { Changing } from '#server/core/feature.ts'
import { tellReviewer } from '#server/forms/workflow/approvals.ts'
import { findAssignees } from '#server/forms/workflow/assignments.ts'
import { renewReaders, takeOpenResponse } from '#server/forms/workflow/readers.ts'
import { findActing } from '#server/forms/workflow/standIn.ts'

type Asked = { email: string; title?: string } & (
  | { response_id: string; task_id?: undefined }
  | { task_id: string; response_id?: undefined }
)

/** Asks somebody at once whether they approve a response or a task. Whoever follows `FormApproval` hears what they decide. */
export async function askForApproval(
  c: Changing,
  { email, title, response_id, task_id }: Asked,
): Promise<RecordOf<'FormApproval'>> {
  const response = response_id ? await takeOpenResponse(c, response_id) : undefined
  const asked = await findActing(c, email, { ...response })
  await findAssignees(c, [asked.reviewer_email], response)
  const query = response_id ? { response_id } : { task_id: task_id! }
  const approval = await c.asSystem.create('FormApproval', {
    ...query,
    title,
    ...asked,
    order: (await c.asSystem.list('FormApproval', { query })).length + 1,
    status: 'PENDING',
  })
  if (response_id) await renewReaders(c, response_id)
  await tellReviewer(c, approval)
  return approval
}
