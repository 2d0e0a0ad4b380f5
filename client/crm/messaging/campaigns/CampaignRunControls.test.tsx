import { fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { AuthContext } from '#client/core/session/useAuth.ts'
import CampaignRunControls from '#client/crm/messaging/campaigns/CampaignRunControls.tsx'
import type { RecordOf } from '#common/core/records.ts'

const open = (action: 'resume' | 'cancel', onClose: () => void) =>
  render(
    <MemoryRouter>
      <AuthContext value={{ user: { email: 'ada@example.com' } } as never}>
        <CampaignRunControls
          run={{ id: 'run' } as RecordOf<'CrmCampaignRun'>}
          campaign={{ name: 'Winter', channel: 'SMS' } as RecordOf<'CrmCampaign'>}
          action={action}
          onClose={onClose}
        />
      </AuthContext>
    </MemoryRouter>,
  )

test('who resumes a campaign while somebody opts out looks at the new figures, and resumes it then', async () => {
  let left = 3
  const review = () => ({ reviewHash: `left ${left}`, eligibleCount: left, estimatedParts: left, excluded: [] })
  const onClose = vi.fn<() => void>()
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url, data }) => {
    if (url!.includes('reviewResumption')) return { data: { data: review() } }
    if (url!.includes('controlRun') && (data as { reviewHash: string }).reviewHash !== review().reviewHash)
      throw Object.assign(new Error(), { response: { status: 409, data: { code: 'STALE', message: 'Look again' } } })
    return { data: { data: { id: 'run' } } }
  })
  open('resume', onClose)
  const remaining = () => screen.getByText('Eligible original remaining recipients').nextSibling!.textContent
  const resume = () => {
    fireEvent.click(screen.getByRole('checkbox'))
    fireEvent.click(screen.getByRole('button', { name: 'Resume reviewed original recipients' }))
  }
  await vi.waitFor(() => expect(remaining()).toBe('3'))
  left = 2
  resume()
  await vi.waitFor(() => expect(remaining()).toBe('2'))
  expect(screen.getByText('Look again')).toBeTruthy()
  resume()
  await vi.waitFor(() => expect(onClose).toHaveBeenCalled())
})

test('who cancels a campaign reads first that another launch reaches everybody again', async () => {
  open('cancel', () => {})
  expect(await screen.findByText(/it goes to everybody, also to those who have it already/)).toBeTruthy()
})
