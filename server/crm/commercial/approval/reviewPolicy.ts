import { findApprovalReasons } from '#common/crm/commercial/approval/findApprovalReasons.ts'
import type { PolicyReview } from '#common/crm/commercial/approval/functions.ts'
import type { ApprovalRules } from '#common/crm/commercial/approval/records.ts'
import type { Reading } from '#server/core/feature.ts'
import { hashOfReview } from '#server/core/hashOfReview.ts'
import { readPolicy } from '#server/crm/commercial/approval/readReadiness.ts'

/** More would keep others waiting, and say no more. */
const MOST_DRAFTS = 50

export async function reviewPolicy(
  rules: ApprovalRules,
  { asSystem }: Pick<Reading, 'asSystem'>,
): Promise<PolicyReview> {
  const now = await readPolicy({ asSystem })
  const running = await asSystem.list('CrmQuoteApproval', { query: { state: 'PENDING' }, sort: 'id', limit: 1000 })
  const drafts = await asSystem.list('CrmRecord', {
    query: { kind: 'QUOTE', status: 'DRAFT', archived_at: null },
    sort: '-created_date',
    limit: MOST_DRAFTS,
  })
  const versions = await Promise.all(
    drafts.map(({ id: record_id, quote_version }) =>
      asSystem.list('CrmQuoteVersion', { query: { record_id, version: quote_version }, limit: 1 }),
    ),
  )
  const count = (by?: ApprovalRules) =>
    versions.flat().filter(version => findApprovalReasons(by, { ...version, ...version.snapshot })).length
  return {
    drafts: drafts.length,
    neededNow: count(now.rules),
    neededThen: count(rules),
    ending: running.length,
    review: hashOfReview([now.version, running.map(({ id }) => id)]),
  }
}
