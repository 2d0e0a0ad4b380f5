import type { RecordOf } from '#common/core/records.ts'
import { whoActsFor } from '#common/forms/workflow/referrals.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import type { Changing } from '#server/core/feature.ts'
import type { Working } from '#server/core/jobs/jobs.ts'
import { giveApproval, giveReferral } from '#server/forms/workflow/handOver.ts'
import { findOffice } from '#server/forms/workflow/office.ts'
import { takeResponse } from '#server/forms/workflow/readers.ts'
import { canStandIn, findOthers, mayBeAsked, standIn } from '#server/forms/workflow/standIn.ts'

const all = { limit: 100_000 }

/**
 * What waits for these people already goes to whoever acts for them now, as what begins now does: to their substitute while they are away,
 * and back to them after that.
 */
export async function moveWaiting(
  { workspace, emails }: { workspace: string; emails: string[] },
  { change }: Pick<Working, 'change'>,
) {
  const inside = <Result>(work: (c: Changing) => Promise<Result>) => change(c => work(standIn(c, workspace)))
  const [approvals, referrals] = await inside(({ asSystem }) =>
    Promise.all([
      asSystem.list('FormApproval', { query: { reviewer_email: emails, status: 'PENDING' }, ...all }),
      asSystem.list('FormAssignment', {
        query: { assignee_email: emails, assignment_type: 'REFERRAL', status: 'PENDING' },
        ...all,
      }),
    ]),
  )
  for (const approval of approvals) await inside(c => moveApproval(c, approval))
  for (const referral of referrals) await inside(c => moveReferral(c, referral))
}

/** Who has something next, and in whose place, unless it stays where it is. If their substitute may not have it, it waits for them. */
async function findNext(
  c: Changing,
  { holder, delegated_for }: { holder: string; delegated_for?: string },
  mayAct: (email: string) => Promise<boolean>,
  mayHaveBack: (email: string) => Promise<boolean>,
) {
  const meant = delegated_for || holder
  const acting = whoActsFor(meant, (await findOffice(c))?.substitutes ?? [], new Date())
  if (acting === holder) return
  if (acting !== meant && (await mayAct(acting))) return { email: acting, delegated_for: meant }
  if (holder !== meant && (await mayHaveBack(meant))) return { email: meant, delegated_for: '' }
}

async function moveApproval(c: Changing, { id, response_id, task_id }: RecordOf<'FormApproval'>) {
  const response = response_id ? await takeResponse(c, response_id) : undefined
  if (!response) await waitForTurn(c.queries, `approval of ${task_id}`)
  const [approval] = await c.asSystem.list('FormApproval', { query: { id, status: 'PENDING' } })
  if (!approval) return
  const { reviewer_email: holder, delegated_for } = approval
  const subject = { ...response, others: response ? await findOthers(c, response.id, id) : [] }
  const next = await findNext(
    c,
    { holder, delegated_for },
    email => canStandIn(c, email, subject),
    email => mayBeAsked(c, email, subject),
  )
  if (next) await giveApproval(c, approval, { reviewer_email: next.email, delegated_for: next.delegated_for })
}

async function moveReferral(c: Changing, { id, response_id }: RecordOf<'FormAssignment'>) {
  const { correspondence } = await takeResponse(c, response_id!)
  const [referral] = await c.asSystem.list('FormAssignment', { query: { id, status: 'PENDING' } })
  if (!referral) return
  const { assignee_email: holder, delegated_for } = referral
  const mayHave = (email: string) => mayBeAsked(c, email, { correspondence })
  const next = await findNext(c, { holder, delegated_for }, mayHave, mayHave)
  if (next) await giveReferral(c, referral, next)
}
