import type { AnswerOf } from '#common/core/functions.ts'
import { groupBy } from '#common/core/groupBy.ts'
import type * as functions from '#common/forms/lists/functions.ts'
import type { Reading } from '#server/core/feature.ts'
import { newestAnswers } from '#server/forms/shared/newestAnswers.ts'

const SHOWN_SUBMITTERS = 4
const SHOWN_RESPONSES = 5

export async function getFormsOverview(_: unknown, c: Reading): Promise<AnswerOf<typeof functions.getFormsOverview>> {
  // People read responses that name them as well, but never how many there are.
  const query = c.caller.isOwner ? {} : { created_by: c.caller.email }
  const of = { field: 'form_id', kind: 'Form', query } as const
  const groups = await c.group('FormResponse', { where: [newestAnswers], by: ['form_id', 'submitted_by'], of })
  const by_form = [...groupBy(groups, ({ by: [form_id] }) => form_id)].map(([form_id, senders]) => {
    const submitters = senders.map(({ by: [, email] }) => email).filter(Boolean)
    return {
      form_id,
      response_count: senders.reduce((sum, { count }) => sum + count, 0),
      submitter_count: submitters.length,
      submitters: submitters.slice(0, SHOWN_SUBMITTERS),
    }
  })
  const recent = by_form.length
    ? await c.list('FormResponse', {
        query: { form_id: by_form.map(({ form_id }) => form_id) },
        where: [{ field: 'corrects', texts: [''] }], // nobody has sent a correction
        projection: 'row',
        sort: '-created_date',
        limit: SHOWN_RESPONSES,
      })
    : []
  return {
    responses: by_form.reduce((sum, { response_count }) => sum + response_count, 0),
    unique_submitters: new Set(groups.map(({ by: [, email] }) => email).filter(Boolean)).size,
    by_form,
    recent: recent.map(({ id, form_id, submitted_by, created_date }) => ({
      id,
      form_id,
      submitted_by: submitted_by ?? null,
      created_date,
    })),
  }
}
