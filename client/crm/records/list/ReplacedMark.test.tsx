/*
 * Renders two marks together against a stubbed HTTP client and checks which of them shows and how
 * many lookups went out.
 */
import { render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { ReplacedMark } from '#client/crm/records/list/ReplacedMark.tsx'

test('a list marks the quotations in whose place another one holds, and asks once for all of them', async () => {
  const request = vi.spyOn(httpClient, 'request').mockResolvedValue({ data: { data: ['first'] } })
  render(
    <ul>
      {['first', 'second'].map(id => (
        <li key={id}>
          {id} <ReplacedMark id={id} />
        </li>
      ))}
    </ul>,
  )
  // The badge appears only after the stubbed answer has resolved, so the checks below must wait
  // for it.
  await screen.findByText('Amended')
  expect(screen.getAllByRole('listitem').map(({ textContent }) => textContent)).toEqual(['first Amended', 'second '])
  // Counted by address, so other requests would not upset the number.
  expect(request.mock.calls.filter(([{ url }]) => url.includes('readReplaced'))).toHaveLength(1)
})
