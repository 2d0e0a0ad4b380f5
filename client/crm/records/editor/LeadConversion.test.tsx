import { fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { setActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import LeadConversion from '#client/crm/records/editor/LeadConversion.tsx'
import { memberDirectories, noDirectory } from '#client/ui/people/memberDirectories.ts'

test.each([
  ['the team of its lead', 'south', 'south', false],
  ['that of its owner, if the team of the lead was deleted', 'gone', 'north', false],
  ['the team of its lead, also before the teams are there', 'west', 'west', true],
])('a deal that is made of a lead gets %s', async (_, team_id, expected, isLoading) => {
  setActiveWorkspaceId('example')
  const email = 'ben@example.com'
  const teams = [
    { id: 'north', name: 'North', member_emails: [email] },
    { id: 'south', name: 'South', member_emails: [] },
  ]
  const directory = { ...noDirectory, ...(isLoading ? { isLoading } : { teams }) }
  vi.spyOn(memberDirectories, 'open').mockReturnValue({
    subscribe: () => () => {},
    getSnapshot: () => directory,
  } as never)
  const lead = { id: `lead-${team_id}`, kind: 'LEAD', title: 'Roof', status: 'NEW', owner_email: email, team_id }
  const stages = [{ id: 'offer', name: 'Offer', category: 'OPEN' }]
  const request = vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => {
    if (url.includes('/functions/')) return { data: { data: { id: 'roof' } } }
    if (url.includes('/CrmPipeline')) return { data: [{ id: 'sales', name: 'Sales', stages }] }
    return { data: url.includes(lead.id) ? lead : url.includes('/CrmRecord') ? [lead] : [] }
  })
  render(
    <AuthContext value={{ user: { email } } as unknown as Auth}>
      <MemoryRouter>
        <LeadConversion record_id={lead.id} onClose={() => {}} />
      </MemoryRouter>
    </AuthContext>,
  )
  if (!isLoading) await screen.findByText('Its members can then edit this record.')
  const save = await screen.findByRole<HTMLButtonElement>('button', { name: 'Convert to deal' })
  await vi.waitFor(() => expect(save.disabled).toBe(false))
  fireEvent.click(save)
  await vi.waitFor(() =>
    expect(request).toHaveBeenCalledWith(
      expect.objectContaining({
        url: expect.stringContaining('/functions/convertLead'),
        data: expect.objectContaining({ team_id: expected }),
      }),
    ),
  )
})
