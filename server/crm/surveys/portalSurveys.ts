import type { InputOf } from '#common/core/functions.ts'
import type { PortalPlace } from '#common/crm/portal/functions.ts'
import type * as functions from '#common/crm/surveys/functions.ts'
import { notFound } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { openPortal } from '#server/crm/portal/shared/openPortal.ts'
import { tellPortal } from '#server/crm/portal/shared/tellPortal.ts'
import { answerAsOutsider, openForOutsider } from '#server/forms/shared/outsideRequests.ts'

/** What this customer is asked now, or one of that. */
async function listOpen(place: PortalPlace, c: Reading, id?: string) {
  const { inside, principal, customers } = await openPortal(place, c)
  const query = { principal_id: principal.id, response_id: null, ...(id && { id }) }
  const surveys = await inside.list('CrmSurvey', { query, sort: 'expires_at', limit: 100 })
  const open = surveys.filter(({ expires_at }) => Date.parse(expires_at) > Date.now())
  const records = await inside.list('CrmRecord', {
    query: { id: open.map(({ record_id }) => record_id), customer_id: customers },
    limit: 100,
  })
  return open.filter(({ record_id }) => records.some(record => record.id === record_id))
}

export const listPortalSurveys = async ({ workspace_id, principal_id }: PortalPlace, c: Reading) =>
  (await listOpen({ workspace_id, principal_id }, c)).map(({ id, title, expires_at }) => ({ id, title, expires_at }))

async function openSurvey({ survey_id, ...place }: PortalPlace & { survey_id: string }, c: Reading) {
  const [survey] = await listOpen(place, c, survey_id)
  if (!survey) throw notFound()
  return survey
}

export async function getPortalSurvey(input: InputOf<typeof functions.getPortalSurvey>, c: Reading) {
  const { form_id } = await openSurvey(input, c)
  return openForOutsider(c, input.workspace_id, form_id)
}

export async function answerPortalSurvey(
  { versionId, answers, workspace_id, principal_id, survey_id }: InputOf<typeof functions.answerPortalSurvey>,
  c: Changing,
) {
  const survey = await openSurvey({ workspace_id, principal_id, survey_id }, c)
  const inside = c.systemIn(workspace_id)
  await inside.update('CrmSurvey', survey_id, ({ response_id }) => {
    if (response_id) throw notFound() // a second window was faster
    return {}
  })
  const { form_id, assignment_id } = survey
  const sent = await answerAsOutsider(c, {
    workspace: workspace_id,
    form_id,
    version_id: versionId,
    answers,
    assignment_id,
  })
  await inside.update('CrmSurvey', survey_id, { response_id: sent.id })
  tellPortal(c, principal_id)
  return sent
}
