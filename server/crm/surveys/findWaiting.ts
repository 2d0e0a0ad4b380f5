import type { RecordOf } from '#common/core/records.ts'
import type { Reading } from '#server/core/feature.ts'

/** Those that customers can still answer: their time is not over, and nobody has archived or deleted the form since. */
export async function findWaiting(surveys: readonly RecordOf<'CrmSurvey'>[], inside: Pick<Reading, 'list'>) {
  const now = Date.now()
  const open = surveys.filter(({ response_id, expires_at }) => !response_id && Date.parse(expires_at) > now)
  const query = { id: open.map(({ assignment_id }) => assignment_id), status: 'PENDING' } as const
  const asked = open.length ? await inside.list('FormAssignment', { query, limit: open.length }) : []
  return open.filter(({ assignment_id }) => asked.some(({ id }) => id === assignment_id))
}
