import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { recordStore } from '#client/core/data/records.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import { ClosedFieldsContext } from '#client/crm/foundation/shared/useClosedFields.ts'
import EnrichmentProposalForm from '#client/crm/quality/EnrichmentProposalForm.tsx'

test.each([
  ['see, but not change how people are reached', { read: [] }, ['Name', 'International phone', 'Email']],
  ['not see how people are reached', { read: ['contact_points'] }, ['Name']],
])('whoever may %s is asked for what they can propose', async (_, { read }, offered) => {
  const sara = { id: 'sara', kind: 'PERSON', name: 'Sara', contact_points: [] }
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => ({
    data: url.includes('/CrmCustomer/') ? [sara] : [],
  }))
  recordStore.clear()
  render(
    <AuthContext value={{ isLoadingAuth: false } as Auth}>
      <ClosedFieldsContext value={{ read, write: ['contact_points'], export: [] }}>
        <EnrichmentProposalForm customer_id="sara" onClose={() => {}} />
      </ClosedFieldsContext>
    </AuthContext>,
    { wrapper: MemoryRouter },
  )
  await screen.findByLabelText('Source, authorization and reason for change')
  const labels = ['Name', 'International phone', 'Email']
  expect(labels.filter(label => screen.queryByLabelText(label))).toEqual(offered)
})
