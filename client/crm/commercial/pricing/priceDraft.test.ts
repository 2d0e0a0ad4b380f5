import { expect, test } from 'vitest'
import {
  addBand,
  addProduct,
  changeBand,
  isBegun,
  removeBand,
  restoreBand,
  toEntries,
  toRows,
  type TypedBands,
} from '#client/crm/commercial/pricing/priceDraft.ts'
import type { BookEntry } from '#common/crm/commercial/pricing/functions.ts'

const band = (productId: string, minQuantity: string, maxQuantity: string | null, unitPrice: string): BookEntry => ({
  productId,
  productName: productId,
  productCode: '',
  unit: 'pass',
  hasEnded: false,
  minQuantity,
  maxQuantity,
  unitPrice,
  discountBps: 0,
  taxBps: 1000,
})
const entries = [band('boat', '0', null, '90'), band('pass', '0', '10', '300'), band('pass', '10', null, '270')]
const say = (typed: TypedBands) =>
  toRows(entries, typed).map(({ product, now, isChanged }) =>
    [product.productId, now && `${now.minQuantity}-${now.maxQuantity} ${now.unitPrice}`, isChanged && 'changed']
      .filter(Boolean)
      .join(' '),
  )

test('where a price begins the one below it ends, and what becomes as it was has not changed', () => {
  const added = addBand({}, toRows(entries, {}), 'pass')
  expect(toRows(entries, added.typed).some(isBegun)).toBe(true)
  let typed = added.typed as TypedBands
  const type = (key: string, patch: object) => (typed = changeBand(typed, toRows(entries, typed), key, patch))
  for (const minQuantity of ['1', '10', '100']) type(added.key, { minQuantity })
  type(added.key, { unitPrice: '250' })
  expect(say(typed)).toEqual(['boat 0- 90', 'pass 0-10 300', 'pass 10-100 270 changed', 'pass 100- 250 changed'])
  expect(toEntries(toRows(entries, typed))).toHaveLength(4)

  typed = removeBand(typed, toRows(entries, typed), added.key)
  expect(typed).toEqual({})
  type('pass 10', { unitPrice: '265' })
  type('pass 10', { unitPrice: '270' })
  expect(typed).toEqual({})
})

test('a new product stands above the others, and one that ends can be kept after all', () => {
  const { typed } = addProduct({}, toRows(entries, {}), { id: 'tour', name: 'Tour', code: '', unit: 'trip' })
  const ended = removeBand(typed, toRows(entries, typed), 'pass 10')
  expect(say(ended)).toEqual(['tour 0-  changed', 'boat 0- 90', 'pass 0- 300 changed', 'pass changed'])
  expect(say(restoreBand(ended, 'pass 10'))).toContain('pass 10- 270')
})
