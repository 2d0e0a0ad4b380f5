import { isSameUnit, placesOfUnit } from '#common/core/currencies.ts'
import { addDecimals, type Decimal, multiplyDecimals, roundDecimal, trimDecimal } from '#common/core/decimals.ts'
import type { InputOf } from '#common/core/functions.ts'
import { moneyOf } from '#common/crm/accounting/records.ts'
import type * as functions from '#common/crm/collections/functions.ts'
import type { CommissionReport, CommissionRule } from '#common/crm/collections/records.ts'
import { seesAmounts } from '#common/crm/governance/fieldAccess.ts'
import { fieldHidden } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { hashOfReview } from '#server/core/hashOfReview.ts'
import { previewChanged } from '#server/crm/collections/errors.ts'
import { boundsOf, daysReversed } from '#server/crm/forecasts/shared/daysIn.ts'
import { type CreditedInvoice, findCreditedInvoices } from '#server/crm/forecasts/shared/findCreditedInvoices.ts'
import { checkCrmPeople } from '#server/crm/foundation/shared/access/crmPeople.ts'

/** Rounded once, at the end, as the currency is paid. */
const proposalOf = (total: Decimal, rule: CommissionRule) =>
  roundDecimal(multiplyDecimals(multiplyDecimals(total, rule.ratePercent), '0.01'), placesOfUnit(rule))

/** Why an invoice does not count, or what it counts with. */
function judge({ invoice, creditNotes, isAmbiguous, wonAt }: CreditedInvoice, rule: CommissionRule) {
  const [start, end] = boundsOf(rule.timezone, rule.startsOn, rule.endsOn)
  if (wonAt < start! || wonAt >= end!) return 'outsideCreditPeriod'
  if (invoice.state !== 'POSTED' && invoice.state !== 'PAID') return 'notPosted'
  if (isAmbiguous) return 'ambiguousCredit'
  // Somebody has to look at what was given back. A draft gives nothing back, nor does what was cancelled.
  if (creditNotes.some(({ state }) => state !== 'DRAFT' && state !== 'CANCELLED')) return 'observedCredits'
  if (!isSameUnit(invoice, rule)) return 'differentUnit'
  const amount = rule.basis === 'OBSERVED_COLLECTED' ? moneyOf(invoice) : invoice.net
  return amount ? { id: invoice.id, amount } : 'missingAmount'
}

/** Over all that the person has won, whoever asks: others than an admin do not see each deal, and get the same sums. */
export async function readCommission(rule: CommissionRule, c: Reading): Promise<CommissionReport & { digest: string }> {
  const { credited_email: scopeId, timezone } = rule
  if (!seesAmounts(c.caller)) throw fieldHidden()
  const credited = await findCreditedInvoices({ scope: 'REP', scopeId, timezone }, c, { isWhole: true })
  const excluded: Record<string, number> = {}
  const counted = credited.flatMap(each => {
    const verdict = judge(each, rule)
    if (typeof verdict !== 'string') return verdict
    excluded[verdict] = (excluded[verdict] ?? 0) + 1
    return []
  })
  const basisTotal = trimDecimal(addDecimals(['0', ...counted.map(({ amount }) => amount)]))
  const report = { basisTotal, proposalTotal: proposalOf(basisTotal, rule), invoices: counted.length, excluded }
  const seen = counted.map(({ id, amount }) => [id, amount]).toSorted(([one], [other]) => one!.localeCompare(other!))
  return { ...report, digest: hashOfReview([report, seen]) }
}

/** Just what a rule says, of a record or of what somebody has sent. */
const ruleOf = (from: CommissionRule): CommissionRule => ({
  label: from.label,
  credited_email: from.credited_email,
  currency: from.currency,
  amountUnit: from.amountUnit,
  ratePercent: from.ratePercent,
  basis: from.basis,
  startsOn: from.startsOn,
  endsOn: from.endsOn,
  timezone: from.timezone,
})

export async function saveCommissionRule(typed: CommissionRule, c: Changing) {
  if (typed.endsOn < typed.startsOn) throw daysReversed()
  await checkCrmPeople(c, [typed.credited_email])
  return c.asSystem.create('CrmCommissionRule', ruleOf(typed))
}

export async function saveProposal({ rule_id, digest }: InputOf<typeof functions.saveProposal>, c: Changing) {
  const rule = ruleOf(await c.get('CrmCommissionRule', rule_id))
  const { digest: now, ...report } = await readCommission(rule, c)
  if (now !== digest) throw previewChanged()
  return c.asSystem.create('CrmCommissionProposal', { rule_id, rule, report })
}
