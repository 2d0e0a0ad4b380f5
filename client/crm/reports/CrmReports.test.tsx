import { fireEvent, render, renderHook, screen, waitFor } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'

/** What a browser has of the page after it was loaded anew. `answer` is what becomes of a new report. */
async function openPage(answer: () => Promise<object>) {
  vi.resetModules()
  const { httpClient } = await import('#client/core/http/httpClient.ts')
  const { AuthContext } = await import('#client/core/session/useAuth.ts')
  const { CrmPageContext } = await import('#client/crm/foundation/shared/crmPage.ts')
  const { default: CrmReports } = await import('#client/crm/reports/CrmReports.tsx')
  const sent = vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => {
    if (url.includes('createDashboard')) return { data: { data: await answer() } }
    return { data: url.includes('/functions/') ? { data: { rows: [] } } : [] }
  })
  const page = render(
    <AuthContext value={{ isLoadingAuth: false } as never}>
      <CrmPageContext value={{ section: 'reports', open: () => {} } as never}>
        <CrmReports />
      </CrmPageContext>
    </AuthContext>,
    { wrapper: MemoryRouter },
  )
  fireEvent.click(screen.getByRole('button', { name: 'New report' }))
  return { page, findSent: () => sent.mock.calls.filter(([{ url }]) => url.includes('createDashboard')) }
}

test('a new report that never arrived keeps its name over a reload, and is sent once more as the same', async () => {
  const first = await openPage(() => new Promise(() => {}))
  fireEvent.change(screen.getByLabelText('Report name'), { target: { value: 'Spring' } })
  fireEvent.click(screen.getByRole('button', { name: 'Create' }))
  await waitFor(() => expect(first.findSent()).toHaveLength(1))
  window.dispatchEvent(new Event('pagehide'))
  first.page.unmount()

  const second = await openPage(async () => ({ dashboard: { id: 'spring' } }))
  expect(screen.getByLabelText<HTMLInputElement>('Report name')).toMatchObject({ value: 'Spring', disabled: true })
  fireEvent.click(screen.getByRole('button', { name: 'Retry creation' }))
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull())
  expect(second.findSent()).toEqual(first.findSent())
})

test('a new figure of a report adds up amounts in the currency of the deals, wherever its maker lives', async () => {
  vi.resetModules()
  const { WorkspaceAccessContext } = await import('#client/core/access/useWorkspaceAccess.ts')
  const { httpClient } = await import('#client/core/http/httpClient.ts')
  const { AuthContext } = await import('#client/core/session/useAuth.ts')
  const { CrmPageContext } = await import('#client/crm/foundation/shared/crmPage.ts')
  const { default: CrmReports } = await import('#client/crm/reports/CrmReports.tsx')
  const { AppDialogsProvider } = await import('#client/ui/feedback/AppDialogsProvider.tsx')
  const { useOpenDialogs } = await import('#client/ui/kit/createDialog.ts')
  const known = {
    Dashboard: [{ id: 'board', name: 'For the board', source_type: 'CRM' }],
    CrmRecord: [{ id: 'roof', kind: 'DEAL', amount: '7000', currency: 'GBP' }],
  }
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => ({
    data: Object.entries(known).find(([kind]) => url.includes(`/${kind}/`))?.[1] ?? [],
  }))
  render(
    <AuthContext value={{ isLoadingAuth: false } as never}>
      <CrmPageContext value={{ section: 'reports', open: () => {} } as never}>
        <WorkspaceAccessContext value={{ canAccessApp: () => true } as never}>
          <AppDialogsProvider>
            <CrmReports />
          </AppDialogsProvider>
        </WorkspaceAccessContext>
      </CrmPageContext>
    </AuthContext>,
    { wrapper: ({ children }) => <MemoryRouter initialEntries={['/CRM?dashboard=board']}>{children}</MemoryRouter> },
  )
  const dialogs = renderHook(useOpenDialogs)
  await waitFor(() => {
    fireEvent.click(screen.getByRole('button', { name: 'Add widget' }))
    expect(dialogs.result.current.at(-1)?.element.props).toMatchObject({ currency: 'GBP' })
  })
})
