import { isSame } from '#common/core/isSame.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Page } from '#common/core/search.ts'
import type { Evaluation, EvaluationResults, EvaluationSort } from '#common/crm/sales/evaluations/records.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { hashOfReview } from '#server/core/hashOfReview.ts'
import { handOn } from '#server/crm/records/shared/handOn.ts'
import { evaluationOver } from '#server/crm/sales/evaluations/errors.ts'

type Kept<Sort extends EvaluationSort> = RecordOf<'CrmEvaluation'> & Evaluation<Sort>

/** So many of each sort a record keeps. */
const MOST_KEPT = 50

interface Evaluated<Sort extends EvaluationSort> {
  /** By which version of which rule. */
  definition_id: string
  version: number
  /** All that it was worked out of, the time too if that counts. */
  relied: unknown
  expires_at?: string
  result: EvaluationResults[Sort]
}

/** Keeps what has come of a record, for whoever may edit that, and lets go of the oldest. */
export async function keepEvaluation<Sort extends EvaluationSort>(
  c: Changing,
  sort: Sort,
  { id: record_id, record_revision }: RecordOf<'CrmRecord'>,
  { relied, ...evaluated }: Evaluated<Sort>,
) {
  await waitForTurn(c.queries, `evaluations of ${record_id}`)
  const known = await c.asSystem.list('CrmEvaluation', {
    query: { record_id, sort },
    sort: '-created_date',
    limit: MOST_KEPT,
  })
  const relied_on = hashOfReview(relied)
  const last = known.find(({ definition_id }) => definition_id === evaluated.definition_id)
  // Whoever asks again while all is the same learns nothing new, unless it holds only for a while.
  if (last?.relied_on === relied_on && !last.expires_at && isSame(last.result, evaluated.result))
    return { evaluation_id: last.id }
  if (known.length === MOST_KEPT) await c.asSystem.remove('CrmEvaluation', known.at(-1)!.id)
  const { id } = await c.asSystem.create('CrmEvaluation', { sort, record_id, record_revision, relied_on, ...evaluated })
  await c.asSystem.renew('CrmRecord', record_id)
  return { evaluation_id: id }
}

/** Those of a record, the newest first, for whoever may read it. */
export async function pageEvaluations<Sort extends EvaluationSort>(
  c: Reading,
  sort: Sort,
  { record_id, after }: { record_id: string; after?: string | null },
) {
  await c.check('CrmRecord', record_id, 'VIEW')
  const search = { query: { record_id, sort }, sort: '-created_date', after, limit: 10 } as const
  return (await c.asSystem.page('CrmEvaluation', search)) as Page<Kept<Sort>>
}

/** Whether an evaluation still holds, with what it would rely on now. */
export const isCurrent = ({ relied_on, expires_at }: Evaluation, relied: unknown) =>
  relied_on === hashOfReview(relied) && (!expires_at || expires_at > new Date().toISOString())

interface Recommended {
  owner_email: string
  team_id?: string | null
}

/**
 * Gives a record to whom an evaluation of it recommends, with the rights and the notice of any other assignment. `recommend` says who
 * can still have it: nobody asks that at the same time, so that two do not give the last place of somebody away.
 */
export async function applyEvaluation<Sort extends EvaluationSort>(
  c: Changing,
  sort: Sort,
  { evaluation_id, ...asked }: { evaluation_id: string; record_id: string; revision?: string },
  recommend: (evaluation: Kept<Sort>, record: RecordOf<'CrmRecord'>) => Promise<Recommended | undefined>,
) {
  await waitForTurn(c.queries, `recommendations of ${c.caller.workspace}`)
  const { record_id } = asked
  const record = await c.get('CrmRecord', record_id)
  const query = { id: evaluation_id, record_id, sort }
  const [evaluation] = (await c.asSystem.list('CrmEvaluation', { query })) as Kept<Sort>[]
  const recommended = evaluation && (await recommend(evaluation, record))
  if (!recommended) throw evaluationOver()
  return handOn({ ...asked, ...recommended }, c)
}
