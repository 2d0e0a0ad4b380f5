import { fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { recordStore } from '#client/core/data/records.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import { CrmPageContext } from '#client/crm/foundation/shared/crmPage.ts'
import { ImportedFile } from '#client/crm/imports/ImportedFile.tsx'

// Here nothing reads beside the page.
vi.mock('#client/crm/imports/readFile.ts', async () => ({
  readFile: (await import('#client/crm/imports/previewFile.ts')).previewFile,
}))

function open(text: string, imports: object[] = []) {
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => ({
    data: /\/CrmImport\b/.test(url) ? imports : [],
  }))
  recordStore.clear()
  render(
    <AuthContext value={{ isLoadingAuth: false } as Auth}>
      <CrmPageContext value={{ section: 'imports', open: () => {}, sections: null }}>
        <ImportedFile file={new File([text], 'list.csv')} onChoose={() => {}} onClose={() => {}} />
      </CrmPageContext>
    </AuthContext>,
    { wrapper: MemoryRouter },
  )
}

test('whoever brings a price list sees what its prices will be, and says so where they can be two', async () => {
  open('Code,Product,Price\nK1,Kayak,12.500\nK2,Paddle,980')
  const question = await screen.findByRole('combobox', { name: '“12.500” in the file means' })
  expect(question.textContent).toBe('12.5')
  expect(screen.getByText('12.50 IRR')).toBeTruthy()
  fireEvent.keyDown(question, { key: 'Enter' })
  fireEvent.click(await screen.findByRole('option', { name: '12,500' }))
  expect(screen.getByText('12,500 IRR')).toBeTruthy()
})

test.each([
  ['the same columns', ['No', 'Name', 'Mail'], 'Harbour'],
  ['other columns', ['No', 'Name', 'Phone'], ''],
])('where a file comes from is filled in if the last one had %s', async (_, headers, source) => {
  const earlier = { id: 'earlier', format: 'CUSTOMERS', source: 'Harbour', headers, created_date: '2026-01-01' }
  open('No,Name,Mail\n1,Mira,mira@example.com', [earlier])
  const field = await screen.findByPlaceholderText<HTMLInputElement>('Old CRM')
  await vi.waitFor(() => expect(field.list?.textContent).toBe('Harbour')) // it is offered in any case
  expect(field.value).toBe(source)
})
