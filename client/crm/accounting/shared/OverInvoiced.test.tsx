import { render } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { OverInvoicedWords } from '#client/crm/accounting/shared/OverInvoiced.tsx'

test.each([
  [1, /^Invoiced too much: 195.38 EUR, with taxes$/],
  [2, /^Invoiced too much: 195.38 EUR \(for 2 invoices together\), with taxes$/],
])('what %i invoices say together is not taken for the sum of each', (count, text) => {
  vi.spyOn(httpClient, 'request').mockResolvedValue({ data: [] })
  const { container } = render(<OverInvoicedWords isShort isTaxed amount="195.38" currency="EUR" count={count} />)
  expect(container.textContent?.replace(/[\u2066-\u2069\u200e\u200f]/g, '').replace(/\u00a0/g, ' ')).toMatch(text)
})
