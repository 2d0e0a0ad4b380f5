import { expect, test } from 'vitest'
import { attributeSources } from '#common/crm/inquiries/attribution.ts'

test('the first lead of a customer, and the one that was won, each say to which source a deal is owed', () => {
  const lead = (id: string, customer_id: string, day: number, source?: string) => {
    return { id, customer_id, source, created_date: `2026-03-0${day}T09:00:00.000Z` }
  }
  const leads = [
    lead('second', 'linden', 2, 'Website'),
    lead('first', 'linden', 1, 'Fair'),
    lead('oak', 'oak', 3, ' fair '),
    lead('ash', 'ash', 4),
  ]
  const price = { amount: '0.1', currency: 'EUR' }
  const deals = [
    { customer_id: 'linden', lead_id: 'second', ...price },
    { customer_id: 'oak', lead_id: 'oak', amount: '0.2', currency: 'EUR' },
    { customer_id: 'linden', lead_id: null, amount: '5', currency: 'USD' }, // nobody knows what has brought this one
    { customer_id: 'elm', ...price },
  ]
  expect(attributeSources(leads, deals)).toEqual([
    {
      source: 'Fair',
      first: { leads: 3, wonDeals: 2, revenue: { EUR: '0.3' } },
      last: { leads: 2, wonDeals: 1, revenue: { EUR: '0.2' } },
    },
    { source: '', first: { leads: 1, wonDeals: 0 }, last: { leads: 1, wonDeals: 0 } },
    { source: 'Website', first: { leads: 0, wonDeals: 0 }, last: { leads: 1, wonDeals: 1, revenue: { EUR: '0.1' } } },
  ])
})
