import { fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { CustomerField } from '#client/crm/records/shared/fields/CustomerField.tsx'

test('two customers who are called the same stand there with how they are reached', async () => {
  const people = [
    ['Emma', 'emma@vertex.test'],
    ['Emma', 'emma@atlas.test'],
    ['Hugo', 'hugo@atlas.test'],
  ]
  const data = people.map(([name, value]) => ({ id: value, name, kind: 'PERSON', contact_points: [{ value }] }))
  vi.spyOn(httpClient, 'request').mockResolvedValue({ data })
  render(<CustomerField value="" onChange={() => {}} />, { wrapper: MemoryRouter })
  fireEvent.click(screen.getByRole('combobox', { name: 'Customer' }))
  const options = await screen.findAllByRole('option', { name: /Emma|Hugo/ })
  expect(options.map(({ textContent }) => textContent)).toEqual(['Emmaemma@vertex.test', 'Emmaemma@atlas.test', 'Hugo'])
})
