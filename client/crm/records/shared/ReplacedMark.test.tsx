/*
 * Checks which quotations `ReplacedMark` marks when only `first` is answered as replaced, and that
 * the whole list shares one request.
 */
import { render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { ReplacedMark } from '#client/crm/records/shared/ReplacedMark.tsx'

test('a list marks the quotations in whose place another one holds, and asks once for all of them', async () => {
  const of = { kind: 'QUOTE', status: 'ACCEPTED' } as const
  // `first` and `second` ask about themselves, `third` and `fourth` about the one they would
  // replace. `fifth` is at version 2 and asks nothing.
  const quotations = [
    { ...of, id: 'first' },
    { ...of, id: 'second' },
    { ...of, id: 'third', status: 'ISSUED', replaces_id: 'first' },
    { ...of, id: 'fourth', status: 'ISSUED', replaces_id: 'second' },
    { ...of, id: 'fifth', status: 'DRAFT', replaces_id: 'first', quote_version: 2 },
  ] as const
  const request = vi.spyOn(httpClient, 'request').mockResolvedValue({ data: { data: ['first'] } })
  render(
    <ul>
      {quotations.map(quotation => (
        <li key={quotation.id}>
          {quotation.id} <ReplacedMark record={quotation} />
        </li>
      ))}
    </ul>,
  )
  // The answer comes after the first render, so the list is compared only once a mark is in sight.
  await screen.findByText('Amended')
  expect(screen.getAllByRole('listitem').map(({ textContent }) => textContent)).toEqual([
    'first Amended',
    'second ',
    'third Another was accepted',
    'fourth ',
    'fifth ',
  ])
  expect(request.mock.calls.filter(([{ url }]) => url.includes('readReplaced'))).toHaveLength(1)
})
