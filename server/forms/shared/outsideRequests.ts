import type { RecordOf } from '#common/core/records.ts'
import type { FormAnswers } from '#common/forms/answers.ts'
import type { PublicForm, SentResponse } from '#common/forms/submissions/functions.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { formClosed } from '#server/forms/shared/errors.ts'
import { forVisitors, onlyOutsiders } from '#server/forms/submissions/publicForms.ts'
import { storeResponse } from '#server/forms/submissions/submitFormResponse.ts'
import { withOpenSeries } from '#server/forms/workflow/officialNumbers.ts'
import { standIn, storeFor } from '#server/forms/workflow/standIn.ts'
import { callerName } from '#server/forms/workflow/tell.ts'

interface Asked {
  form_id: string
  email: string
  name: string
  due_at: string
}

/** Asks somebody for a whole form who is in no workspace. Whoever calls this tells them, and says where they fill it in. */
export const askOutsider = (
  c: Changing,
  { form_id, email, name, due_at }: Asked,
): Promise<RecordOf<'FormAssignment'>> =>
  c.asSystem.create('FormAssignment', {
    form_id,
    assignment_type: 'FORM',
    status: 'PENDING',
    assignee_email: email,
    assignee_name: name,
    assigned_by_email: c.caller.email,
    due_at,
  })

/** The form as they fill it in now. */
export async function openForOutsider(c: Reading, workspace: string, form_id: string): Promise<PublicForm> {
  const inside = c.systemIn(workspace)
  const [form] = await inside.list('Form', { query: { id: form_id }, limit: 1 })
  if (!form?.current_version_id || form.is_archived) throw formClosed()
  const version = await inside.get('FormVersion', form.current_version_id)
  const schema_json = forVisitors(await withOpenSeries(standIn(c, workspace), version.schema_json))
  return { form: { id: form.id, name: form.name }, version: { id: version.id, schema_json } }
}

interface Answered {
  workspace: string
  form_id: string
  /** The version that they have seen. */
  version_id: string
  answers: FormAnswers
  assignment_id: string
}

/** Stores what they have answered, and ends what asked them for it. */
export async function answerAsOutsider(
  c: Changing,
  { workspace, form_id, version_id, answers, assignment_id }: Answered,
): Promise<SentResponse> {
  const inside = storeFor(c, workspace)
  const [form] = await inside.asSystem.list('Form', { query: { id: form_id }, limit: 1 })
  const [version] = await inside.asSystem.list('FormVersion', { query: { id: version_id, form_id }, limit: 1 })
  if (!form || form.is_archived || !version) throw formClosed()
  const schema = forVisitors(version.schema_json)
  const sender = { name: await callerName(c), email: c.caller.email }
  return storeResponse(inside, {
    form,
    version,
    schema,
    sender,
    answers: onlyOutsiders(schema, answers),
    asked: assignment_id,
    isOffered: true,
  })
}
