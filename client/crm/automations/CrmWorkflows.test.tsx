import { fireEvent, render, screen } from '@testing-library/react'
import { createMemoryRouter, RouterProvider } from 'react-router'
import { expect, test, vi } from 'vitest'
import { type CurrentAccess, WorkspaceAccessContext } from '#client/core/access/useWorkspaceAccess.ts'
import { recordStore } from '#client/core/data/records.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import CrmWorkflows from '#client/crm/automations/CrmWorkflows.tsx'
import { CrmPageContext } from '#client/crm/foundation/shared/crmPage.ts'
import { AppDialogsProvider } from '#client/ui/feedback/AppDialogsProvider.tsx'

const rule = (name: string, event: string, more: object = {}) => ({
  id: name,
  name,
  event,
  is_active: true,
  approval_status: 'APPROVED',
  scope_type: 'WORKSPACE',
  trigger_json: { eventType: event, filtersJson: {} },
  actions_json: [],
  recent_runs: [],
  run_count: 1,
  ...more,
})
const items = [
  rule('Onboarding', 'crm.deal.stage_changed'),
  rule('New enquiry', 'form.submitted'),
  rule('Buying parts', 'form.submitted', { process_form_id: 'request' }),
]
const message = { en: 'Something went wrong.' }
const attention = [{ automation_rule_id: 'Onboarding', run_id: 'first', status: 'FAILED', message }]

test.each([
  ['opens all automations', true, ['Onboarding'], '/Automations?rule=Onboarding&run=first'],
  [
    'only manages rules',
    false,
    ['Onboarding', 'New enquiry'],
    '/OfficeAutomation?tab=process&rule=Onboarding&run=first',
  ],
])('whoever %s finds their rules again, and what has become of them', async (_, isAdmin, names, address) => {
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => ({
    data: url.includes('listAutomationRules')
      ? { data: { items, governance: { canManageWorkspaceRules: true }, overview: { attention }, packs: [] } }
      : [],
  }))
  recordStore.clear()
  const access = { isAdmin, canAccessApp: () => true, may: () => true } as unknown as CurrentAccess
  const page = (
    <WorkspaceAccessContext value={access}>
      <AuthContext value={{ isLoadingAuth: false } as Auth}>
        <CrmPageContext value={{ section: 'automations', open: () => {}, sections: null }}>
          <AppDialogsProvider>
            <CrmWorkflows />
          </AppDialogsProvider>
        </CrmPageContext>
      </AuthContext>
    </WorkspaceAccessContext>
  )
  const router = createMemoryRouter([
    { path: '/', element: page },
    { path: '*', element: null },
  ])
  render(<RouterProvider router={router} />)
  const run = await screen.findByRole('button', { name: 'See run' })
  expect(items.filter(({ name }) => screen.queryByText(name)).map(({ name }) => name)).toEqual(names)
  fireEvent.click(run)
  await vi.waitFor(() => expect(router.state.location.pathname + router.state.location.search).toBe(address))
})
