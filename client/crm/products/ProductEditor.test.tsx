/*
 * Types two spellings into the unit of an open product and checks when the editor warns that its
 * prices in price books end. It needs no server, as the editor draws from the product it is given.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import ProductEditor from '#client/crm/products/ProductEditor.tsx'
import type { RecordOf } from '#common/core/records.ts'

// Never resolves, so no reading can replace the product handed in below.
httpClient.transport = () => new Promise(() => {}) // the product is as it was opened

test('whoever gives a product another unit reads that its prices in price books end, and not while they correct its spelling', () => {
  const product = { id: 'door', name: 'Door', unit: 'piece', unitPrice: '9', currency: 'EUR' } as RecordOf<'CrmProduct'>
  render(<ProductEditor product={product} onClose={() => {}} />)
  // Each value is compared with the saved "piece", not with the one typed before. "Piece " differs
  // in a capital and a trailing space and counts as the same unit; "box" does not.
  const isSaid = ['Piece ', 'box'].map(value => {
    fireEvent.change(screen.getByLabelText('Unit'), { target: { value } })
    return !!screen.queryByText('With another unit, the prices of this product in price books end.')
  })
  expect(isSaid).toEqual([false, true])
})
