import type { ApprovalRules, AskedReviewer } from '#common/crm/commercial/approval/records.ts'
import type { Reading } from '#server/core/feature.ts'
import { reviewerGone, reviewerMissing } from '#server/crm/commercial/approval/errors.ts'
import { listPriceReaders } from '#server/crm/foundation/shared/access/crmPeople.ts'

/**
 * Who decides about a quotation by these rules, as things are now. `involved` are those who have a part in it already: unless the rules
 * allow it, they decide nothing, and the others do. Nothing if it could not come to a decision.
 */
export async function findReviewers(rules: ApprovalRules, involved: readonly string[], c: Reading) {
  const known = await readReviewers(rules, c)
  const mayDecide = (email: string) => rules.allowSelfApproval || !involved.includes(email)
  const asked = known.flatMap(({ emails, ...reviewer }) => {
    const others = emails.filter(mayDecide)
    return others.length ? { ...reviewer, emails: others } : []
  })
  const isMissing = rules.approvalMode === 'ALL' && known.some(({ emails }) => !emails.length)
  return isMissing || !asked.length ? undefined : asked
}

/** The reviewers that the rules name, each with those of its people who can review something. */
export async function readReviewers(
  { reviewers }: Pick<ApprovalRules, 'reviewers'>,
  c: Reading,
): Promise<AskedReviewer[]> {
  const ids = reviewers.flatMap(each => (each.kind === 'TEAM' ? each.team_id : []))
  const teams = ids.length ? await c.asSystem.list('Team', { query: { id: ids }, limit: ids.length }) : []
  const named = reviewers.map(each => {
    if (each.kind === 'USER') return { kind: each.kind, emails: [each.email] }
    const team = teams.find(({ id }) => id === each.team_id)
    return { kind: each.kind, name: team?.name, emails: team?.member_emails ?? [] }
  })
  const emails = [...new Set(named.flatMap(each => each.emails))]
  const people = emails.length ? await listPriceReaders(c, emails) : []
  const able = new Set(people.map(({ email }) => email))
  return named.map(reviewer => ({ ...reviewer, emails: reviewer.emails.filter(email => able.has(email)) }))
}

/** Refuses rules by which nobody could decide. */
export async function checkReviewers(rules: ApprovalRules, c: Reading) {
  if (!rules.enabled) return
  const people = await readReviewers(rules, c)
  if (!people.length) throw reviewerMissing()
  if (people.some(({ emails }) => !emails.length)) throw reviewerGone()
}
