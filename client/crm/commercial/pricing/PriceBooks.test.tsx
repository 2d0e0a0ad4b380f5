import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { recordStore } from '#client/core/data/records.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import PriceBooks from '#client/crm/commercial/pricing/PriceBooks.tsx'
import { CrmPageContext } from '#client/crm/foundation/shared/crmPage.ts'

const access = { capabilities: { configure: true } }
vi.mock('#client/crm/foundation/shared/useCrmGate.ts', () => ({ useCrmGate: () => ({ access }) }))

test.each([
  ['sees all price books that there are', true, 'No price books yet'],
  ['sees only those that are open to them', false, 'No accessible price books match.'],
])('whoever %s reads why the list is empty', async (_, configure, said) => {
  access.capabilities.configure = configure
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => ({
    data: url.includes('/functions/') ? { data: {} } : [],
  }))
  recordStore.clear()
  render(
    <CrmPageContext value={{ section: 'pricing', open: () => {}, sections: null }}>
      <PriceBooks />
    </CrmPageContext>,
    { wrapper: MemoryRouter },
  )
  expect(await screen.findByText(said)).toBeTruthy()
})
