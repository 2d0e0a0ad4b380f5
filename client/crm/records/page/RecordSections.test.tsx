import { act, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { AuthContext } from '#client/core/session/useAuth.ts'
import { RecordSections } from '#client/crm/records/page/RecordSections.tsx'
import type { RecordOf } from '#common/core/records.ts'

test('somebody who reads the end of a quotation while it is issued finds the links to it, and keeps what they read', async () => {
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => ({
    data: url!.includes('/functions/') ? { data: {} } : [],
  }))
  const page = (status: string) => (
    <MemoryRouter>
      <AuthContext value={{ user: { email: 'ada@example.com' } } as never}>
        <RecordSections record={{ id: 'roof', kind: 'QUOTE', status, amount: '10' } as RecordOf<'CrmRecord'>} canEdit />
      </AuthContext>
    </MemoryRouter>
  )
  const { container, rerender } = render(page('DRAFT'))
  const countFar = () => container.querySelectorAll('[data-far]').length
  const before = countFar() // nothing comes into sight here
  await act(async () => rerender(page('ISSUED')))
  expect(countFar()).toBe(before)
  await screen.findByRole('button', { name: 'Create acceptance link' })
})
