import { fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { recordStore } from '#client/core/data/records.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import CampaignMessageDialog from '#client/crm/messaging/campaigns/CampaignMessageDialog.tsx'
import type { CampaignView } from '#client/crm/messaging/campaigns/CampaignView.ts'

const view = { useWords: () => ({ stateOf: String }), Letter: () => null } as unknown as CampaignView
const message = { channel: 'EMAIL', state: 'UNKNOWN', updatedAt: '2026-01-05', reviews: [], canReconcile: true }

test.each([
  ['ACTIVE', 1],
  ['PAUSED', 0],
])(
  'whoever says that an email has not left reads whether the campaign, which is %s, then sends it again',
  async (state, said) => {
    recordStore.clear()
    const run = { id: 'run', controlState: state, counts: { UNKNOWN: 1 } }
    vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) =>
      url.includes('/functions/') ? { data: { data: message } } : { data: [run] },
    )
    render(
      <AuthContext value={{ isLoadingAuth: false } as Auth}>
        <CampaignMessageDialog view={view} run_id="run" recipient_id={1} onClose={() => {}} />
      </AuthContext>,
      { wrapper: MemoryRouter },
    )
    fireEvent.click(await screen.findByRole('button', { name: 'Review send outcome' }))
    expect(screen.queryByText(/still running/)).toBeNull()
    fireEvent.click(screen.getByRole('combobox', { name: 'What has happened?' }))
    fireEvent.click(await screen.findByRole('option', { name: 'Confirmed the message was not submitted' }))
    expect(screen.queryAllByText(/still running/)).toHaveLength(said)
  },
)
