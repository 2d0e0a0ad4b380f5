import { expect, test } from 'vitest'
import type { SalesTarget } from '#common/crm/forecasts/records.ts'
import { measureInvoices } from '#server/crm/forecasts/measureInvoices.ts'
import type { CreditedInvoice } from '#server/crm/forecasts/shared/findCreditedInvoices.ts'

const days = { startsOn: '2026-04-01', endsOn: '2026-04-30' }
const target = { ...days, measure: 'CASH_VALUE', connectionId: 'books', currency: 'EUR', amountUnit: 'EUR' }
const fact = (facts: object) => ({
  currency: 'EUR',
  status: 'POSTED',
  state: 'POSTED',
  issuedOn: '2026-04-02',
  ...facts,
})
const invoice = fact({ connection_id: 'books', total: '100', paid: '100', paidOn: '2026-04-09' })

test.each([
  ['a payment for it alone, and the rest by others', [{ total: '40' }], [], '40', 1],
  ['a payment and a credit note', [{ total: '40' }], [{ total: '60' }], '40', 0],
  ['only what the invoice says', [], [], '100', 0],
  ['what the invoice says, and a credit note', [], [{ total: '-30' }], '70', 0],
  ['a credit note alone', [], [{ total: '100' }], '0', 0],
])(
  'of a paid invoice counts the money that is known, and the rest is named: %s',
  (_, payments, notes, actual, missing) => {
    const credited = { invoice, payments: payments.map(fact), creditNotes: notes.map(fact), isAmbiguous: false }
    const measured = measureInvoices(target as SalesTarget, [credited as unknown as CreditedInvoice])
    expect([measured.actual, measured.excluded.missingOriginalFacts]).toEqual([actual, missing])
  },
)
