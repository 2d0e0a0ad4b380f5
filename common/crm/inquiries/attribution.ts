import { addDecimals, type Decimal } from '#common/core/decimals.ts'
import type { RecordOf } from '#common/core/records.ts'

/** What has come of the customers whom a source has brought. */
export interface Credit {
  leads: number
  wonDeals: number
  /** What these deals are worth, by currency. Missing for whoever does not see amounts. */
  revenue?: Record<string, Decimal>
}

export interface AttributedSource {
  /** Empty where nobody has said where a lead comes from. */
  source: string
  /** Counts for it whatever came of any lead of the customers whom it has brought first. */
  first: Credit
  /** Counts for it whatever came of the leads that it has brought itself. */
  last: Credit
}

export type AttributedLead = Pick<RecordOf<'CrmRecord'>, 'id' | 'customer_id' | 'source' | 'created_date'>
export type WonDeal = Pick<RecordOf<'CrmRecord'>, 'lead_id' | 'customer_id'> & { amount?: Decimal; currency?: string }

/** Which sources have brought leads and won deals. However people write a source, it is the same one. */
export function attributeSources(leads: readonly AttributedLead[], deals: readonly WonDeal[]): AttributedSource[] {
  const sources = new Map<string, AttributedSource>()
  const nothing = (): Credit => ({ leads: 0, wonDeals: 0 })
  function find({ source }: AttributedLead) {
    const name = source?.trim() ?? ''
    const key = name.toLowerCase()
    let found = sources.get(key)
    if (!found) sources.set(key, (found = { source: name, first: nothing(), last: nothing() }))
    return found
  }
  const byId = new Map(leads.map(lead => [lead.id, lead]))
  const firstOf = new Map<string, AttributedLead>()
  for (const lead of leads) {
    const known = firstOf.get(lead.customer_id)
    if (!known || lead.created_date < known.created_date) firstOf.set(lead.customer_id, lead)
  }
  for (const lead of leads) {
    find(firstOf.get(lead.customer_id)!).first.leads++
    find(lead).last.leads++
  }
  function credit(to: Credit, { amount, currency }: WonDeal) {
    to.wonDeals++
    if (!amount || !currency) return
    to.revenue ??= {}
    to.revenue[currency] = addDecimals([to.revenue[currency] ?? '0', amount])
  }
  for (const deal of deals) {
    if (!deal.lead_id) continue // it was sold without any source, and perhaps long before the first one
    const [first, last] = [firstOf.get(deal.customer_id), byId.get(deal.lead_id)]
    if (first) credit(find(first).first, deal)
    if (last) credit(find(last).last, deal)
  }
  return [...sources.values()].toSorted(
    (one, other) => other.first.wonDeals - one.first.wonDeals || other.first.leads - one.first.leads,
  )
}
