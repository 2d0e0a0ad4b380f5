import { fireEvent, render, screen, waitFor } from '@testing-library/react'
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
