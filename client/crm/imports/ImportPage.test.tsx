import { fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { emitEntityChange } from '#client/core/data/changes.ts'
import { followChanges, recordStore } from '#client/core/data/records.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import { CrmPageContext } from '#client/crm/foundation/shared/crmPage.ts'
import AcceptingDialog from '#client/crm/imports/AcceptingDialog.tsx'
import ImportPage from '#client/crm/imports/ImportPage.tsx'
import { AppDialogsProvider } from '#client/ui/feedback/AppDialogsProvider.tsx'

const common = { id: 'run', name: 'Customers', format: 'CUSTOMERS', total: 2000, ready_count: 200 }
const all = 'Accept all ready rows'

followChanges()

const openPage = () =>
  render(
    <AuthContext value={{ isLoadingAuth: false } as Auth}>
      <CrmPageContext value={{ section: 'imports', open: () => {}, sections: null }}>
        <AppDialogsProvider>
          <ImportPage id="run" />
        </AppDialogsProvider>
      </CrmPageContext>
    </AuthContext>,
    { wrapper: MemoryRouter },
  )

test.each([
  ['is being read', { status: 'READING' }, false],
  ['is all there', { status: 'OPEN', ready_count: 2000 }, true],
  ['failed half-way', { status: 'FAILED', problem: { issue: 'failed' } }, false],
])('a file that %s can be given up, and is accepted as a whole only if all of it is there', async (_, run, isWhole) => {
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => ({
    data: url.includes('/CrmImport/') ? [{ ...common, ...run }] : [],
  }))
  recordStore.clear()
  openPage()
  fireEvent.keyDown(await screen.findByRole('button', { name: 'More' }), { key: 'Enter' })
  expect(await screen.findByRole('menuitem', { name: 'Cancel import' })).toBeTruthy()
  expect(!!screen.queryByRole('button', { name: all, hidden: true })).toBe(isWhole)
})

test('while rows are being accepted, their page says how many there are, and looks for none of them', async () => {
  const accepting = { done: 500, total: 2000, refused: 0 }
  const counts = { ready_count: 1500, decided_count: 500, error_count: 3 }
  const asked = vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => ({
    data: url.includes('/CrmImport/') ? [{ ...common, ...counts, status: 'OPEN', accepting }] : [],
  }))
  asked.mockClear()
  recordStore.clear()
  openPage()
  expect((await screen.findByRole('region', { name: 'Decided' })).textContent).toBe('Decided 500')
  const findStates = () =>
    asked.mock.calls.flatMap(([{ data }]) => (data as { query?: { state?: string } })?.query?.state ?? [])
  await vi.waitFor(() => expect(findStates()).toContain('ERROR'))
  expect(new Set(findStates())).toEqual(new Set(['ERROR']))
})

test('whoever has looked at all ready rows still sees the file once these are accepted', async () => {
  let counts: object = { ready_count: 7 }
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => ({
    data: url.includes('/CrmImport/') ? [{ ...common, ...counts, status: 'OPEN' }] : [],
  }))
  recordStore.clear()
  openPage()
  fireEvent.click(await screen.findByRole('button', { name: 'Show all 7' }))
  counts = { ready_count: 0, decided_count: 7 }
  emitEntityChange('CrmImport', 'updated', null, 'run')
  expect(await screen.findByRole('region', { name: 'Decided' })).toBeTruthy()
})

test('whoever looks at another row meanwhile finds again what they have put right', async () => {
  const rows = ['Mira', 'Sara'].map((name, at) => {
    const customer = { kind: 'PERSON', name, contact_points: [] }
    const problem = { code: 'VALUE', about: 'Since' }
    return {
      id: name,
      import_id: 'run',
      kind: 'CUSTOMER',
      line: at + 2,
      state: 'ERROR',
      title: name,
      problem,
      input: { customer },
    }
  })
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => {
    if (url.includes('/functions/')) return { data: { data: [] } }
    if (url.includes('/CrmImportRow/')) return { data: rows }
    return { data: url.includes('/CrmImport/') ? [{ ...common, status: 'OPEN', error_count: 2 }] : [] }
  })
  recordStore.clear()
  openPage()
  const open = async (name: string) =>
    fireEvent.click((await screen.findAllByRole('button', { name: new RegExp(name) }))[0]!)
  const name = () => screen.findByRole<HTMLInputElement>('textbox', { name: 'Corrected customer name' })
  await open('Mira')
  fireEvent.click(await screen.findByRole('button', { name: 'Correct this row' }))
  fireEvent.change(await name(), { target: { value: 'Mira Young' } })
  fireEvent.change(screen.getByLabelText('Correction reason and evidence'), { target: { value: 'She told me' } })
  await open('Sara')
  await vi.waitFor(() => expect(screen.queryByDisplayValue('Mira Young')).toBeNull())
  fireEvent.click(await screen.findByRole('button', { name: 'Close' }))
  await open('Mira')
  expect((await name()).value).toBe('Mira Young')
  expect(screen.getByDisplayValue('She told me')).toBeTruthy()
})

test.each([
  ['all prices of a new list', false, { updates: true }],
  ['only what is new in it', true, { updates: false }],
])('whoever accepts products brings %s', async (_, isLeft, sent) => {
  const accepted: unknown[] = []
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url, data }) => {
    if (url.includes('acceptImportRows')) accepted.push(data)
    return { data: { data: common } }
  })
  const said = { import_id: 'run', row_ids: [], count: 2, format: 'PRODUCTS', hasUnits: true } as const
  render(<AcceptingDialog {...said} onSaved={() => {}} onClose={() => {}} />, { wrapper: MemoryRouter })
  if (isLeft) fireEvent.click(screen.getByRole('checkbox'))
  expect(!!screen.queryByText(/^With another unit/)).toBe(!isLeft)
  fireEvent.change(screen.getByRole('textbox'), { target: { value: 'New prices' } })
  fireEvent.click(screen.getByRole('button', { name: 'Accept 2 rows' }))
  await vi.waitFor(() => expect(accepted).toMatchObject([sent]))
})
