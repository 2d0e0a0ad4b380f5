import type { InputOf } from '#common/core/functions.ts'
import type { PortalPlace } from '#common/crm/portal/functions.ts'
import type * as functions from '#common/crm/surveys/functions.ts'
import { linkExpired, notFound } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { systemOf } from '#server/core/reach/callers.ts'
import { findKeepers } from '#server/crm/foundation/shared/access/findKeepers.ts'
import { tellReaders } from '#server/crm/messaging/shared/customerWrote.ts'
import { forCustomer, openPortal } from '#server/crm/portal/shared/openPortal.ts'
import { tellPortal } from '#server/crm/portal/shared/tellPortal.ts'
import { addressOfRecord } from '#server/crm/records/shared/addressOfRecord.ts'
import { textIn } from '#server/crm/surveys/copy.ts'
import { surveyAnswered } from '#server/crm/surveys/errors.ts'
import { findWaiting } from '#server/crm/surveys/findWaiting.ts'
import { readRatings } from '#server/crm/surveys/readRatings.ts'
import { answerAsOutsider, openForOutsider } from '#server/forms/shared/outsideRequests.ts'

/** What this customer is or was asked, of these. */
async function listAsked(place: PortalPlace, c: Reading, which: { id: string } | { response_id: null }) {
  const { inside, principal, customers } = await openPortal(place, c)
  const query = { principal_id: principal.id, ...which }
  const surveys = await inside.list('CrmSurvey', { query, sort: '-expires_at', limit: 100 })
  const records = await inside.list('CrmRecord', {
    query: { id: surveys.map(({ record_id }) => record_id), customer_id: customers },
    limit: 100,
  })
  return surveys.filter(({ record_id }) => records.some(record => record.id === record_id))
}

export async function listPortalSurveys({ workspace_id, principal_id }: PortalPlace, c: Reading) {
  const asked = await listAsked({ workspace_id, principal_id }, c, { response_id: null })
  const waiting = await findWaiting(asked, c.systemIn(workspace_id))
  return waiting.map(({ id, title, expires_at }) => ({ id, title, expires_at })).toReversed()
}

async function openSurvey({ survey_id, ...place }: PortalPlace & { survey_id: string }, c: Reading) {
  const [survey] = await listAsked(place, c, { id: survey_id })
  if (!survey) throw notFound()
  if (survey.response_id) throw surveyAnswered()
  if (Date.parse(survey.expires_at) <= Date.now()) throw linkExpired()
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
  const inside = forCustomer(c, { workspace_id })
  await inside.update('CrmSurvey', survey_id, ({ response_id }) => {
    if (response_id) throw surveyAnswered() // a second window was faster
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
  await tellKeepers(c.as(systemOf(workspace_id)), survey.record_id, sent.id)
  return sent
}

/** Whoever looks after the record can still do something about it. */
async function tellKeepers(c: Changing, record_id: string, response_id: string) {
  const record = await c.asSystem.get('CrmRecord', record_id)
  const rating = (await readRatings([await c.asSystem.get('FormResponse', response_id)], c)).get(response_id)
  const keepers = await findKeepers(c, record)
  await tellReaders(
    c,
    record,
    keepers.map(({ email }) => email),
    {
      title: language =>
        rating
          ? textIn(language)('A customer gives {0} of 5 stars', rating)
          : textIn(language)('A customer has answered a survey'),
      url: addressOfRecord(record),
      group: `CrmSurvey ${response_id}`,
    },
  )
}
