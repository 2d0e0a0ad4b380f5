import { expect, test } from 'vitest'
import { addDecimals, compareDecimals, multiplyDecimals, roundDecimal } from '#common/core/decimals.ts'
import { amountOf, matchLines, pricesOf } from '#common/crm/accounting/invoices/draftLines.ts'

test.for([
  { net: '100', quantity: '3', parts: ['1', '1', '1'], currency: 'EUR' },
  { net: '0.05', quantity: '10', parts: ['9', '1'], currency: 'EUR' },
  { net: '1000000', quantity: '7', parts: ['2.5', '4.5'], currency: 'IRR' },
  { net: '99.99', quantity: '3', parts: ['3'], currency: 'EUR' },
])('parts of $quantity for $net $currency add up to the whole', ({ parts, currency, ...whole }) => {
  const line = { id: 'chairs', name: 'Chairs', unitPrice: '0', taxes: [], ...whole }
  const made: { line: string; quantity: string; amount: string }[] = []
  for (const quantity of parts)
    made.push({ line: line.id, quantity, amount: amountOf(line, quantity, made, currency)! })
  // The accounting system rounds each of its lines.
  const digits = currency === 'IRR' ? 0 : 2
  const sent = made.flatMap(part =>
    pricesOf(part, currency).map(({ price, quantity }) => roundDecimal(multiplyDecimals(price, quantity), digits)),
  )
  for (const amounts of [made.map(({ amount }) => amount), sent])
    expect(compareDecimals(addDecimals(amounts), line.net)).toBe(0)
  expect(made.every(({ amount }) => compareDecimals(amount, '0') >= 0)).toBe(true)
  expect(amountOf(line, '0.1', made, currency)).toBeUndefined()
})

test('items are the same by their ids, or else by their names in their order', () => {
  const line = (id: string, name = 'Advice') => ({
    id,
    name,
    unit: 'hour',
    quantity: '1',
    unitPrice: '1',
    taxes: [],
    net: '1',
  })
  const lines = [line('kept', 'Advice in May'), line('new'), line('newer'), line('newest')]
  const others = [line('first'), line('kept'), line('second')]
  const match = (some: typeof lines, offered: typeof lines) => {
    const same = matchLines(some, offered)
    return some.map(each => same.get(each)?.id)
  }
  expect(match(lines, others)).toEqual(['kept', 'first', 'second', undefined])
  // Each older quotation has one with this id.
  const amended = [line('first', 'Online shop'), line('new', 'Website')]
  expect(match(amended, [line('first', 'Website')])).toEqual([undefined, 'first'])
})
