import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { AuthContext } from '#client/core/session/useAuth.ts'
import { CrmPageContext } from '#client/crm/foundation/shared/crmPage.ts'
import { CampaignRunResults } from '#client/crm/messaging/campaigns/CampaignRunResults.tsx'
import type { CampaignView } from '#client/crm/messaging/campaigns/CampaignView.ts'
import type { RecordOf } from '#common/core/records.ts'

test('of a campaign that a colleague elsewhere has planned, the hour there stands beside the own one', () => {
  vi.spyOn(httpClient, 'request').mockResolvedValue({ data: { data: { rows: [], next: null } } })
  const run = {
    id: 'run',
    controlState: 'ACTIVE',
    counts: { QUEUED: 1 },
    notBefore: '2100-01-05T08:00:00.000Z',
    scheduleTimeZone: 'Europe/Oslo',
  } as unknown as RecordOf<'CrmCampaignRun'>
  const view = { useWords: () => ({ stateOf: String, reasonOf: String, sent: 'Sent' }) } as unknown as CampaignView
  render(
    <MemoryRouter>
      <AuthContext value={{ user: { email: 'ada@example.com', timezone: 'Asia/Tehran' } } as never}>
        <CrmPageContext value={{} as never}>
          <CampaignRunResults
            campaign={{ id: 'winter' } as RecordOf<'CrmCampaign'>}
            runs={[run]}
            run={run}
            canEdit={false}
            view={view}
          />
        </CrmPageContext>
      </AuthContext>
    </MemoryRouter>,
  )
  expect(screen.getByRole('status').textContent).toContain('11:30')
  expect(screen.getByText('Europe/Oslo').parentElement!.textContent).toContain('09:00 · Europe/Oslo')
})
