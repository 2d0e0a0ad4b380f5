import type { AnswerOf, InputOf } from '#common/core/functions.ts'
import type { publishForm as PublishForm } from '#common/forms/definitions/functions.ts'
import { saysPrice } from '#common/forms/payments.ts'
import { isConditionWhole } from '#common/forms/schema.ts'
import { findGoneOption } from '#common/forms/visibleFormFields.ts'
import { readSharingRules } from '#server/admin/shared/workspaceRules.ts'
import { findPeople } from '#server/core/accounts/accounts.ts'
import type { Changing } from '#server/core/feature.ts'
import { listMembers } from '#server/core/reach/listMembers.ts'
import { approverGone, conditionUnfinished, optionGone, priceMissing } from '#server/forms/definitions/errors.ts'
import { publicFormsBlocked } from '#server/forms/errors.ts'
import { openToAnyone } from '#server/forms/submissions/publicForms.ts'

/** Stores the draft as a version of its own. Until that has happened, people go on with the one before. */
export async function publishForm(
  { formId, targetListId, makePublic, base }: InputOf<typeof PublishForm>,
  c: Changing,
): Promise<AnswerOf<typeof PublishForm>> {
  const { target_list_id, is_public } = await c.get('Form', formId)
  // What was public before the owner forbade it stays so: its links have been given out.
  if (makePublic && !is_public && (await readSharingRules(c)).block_public_sharing) throw publicFormsBlocked()
  const { schema_json } = await c.update('Form', formId, { target_list_id: targetListId ?? target_list_id }, base)
  if (!saysPrice(schema_json)) throw priceMissing()
  if (!(schema_json.settings.workflow?.conditionalRules ?? []).every(isConditionWhole)) throw conditionUnfinished()
  const ofGone = findGoneOption(schema_json)
  if (ofGone) throw optionGone(ofGone.value ?? '')
  const { approvers = [] } = schema_json.settings.workflow ?? {}
  const present = approvers.length ? await listMembers(c.queries, c.caller.workspace, approvers) : []
  const gone = approvers.find(approver => !present.some(({ email }) => email === approver))
  if (gone) {
    const [person] = await findPeople(c.queries, [gone])
    throw approverGone(person?.full_name || gone)
  }
  const version = await c.asSystem.create('FormVersion', { form_id: formId, schema_json })
  if (makePublic) await openToAnyone(c, version)
  return c.asSystem.update('Form', formId, {
    status: 'PUBLISHED',
    is_public: makePublic,
    current_version_id: version.id,
    published_at: version.created_date,
  })
}
