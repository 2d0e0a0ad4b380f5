import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { recordStore } from '#client/core/data/records.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import CrmForecastPlanning from '#client/crm/forecasts/CrmForecastPlanning.tsx'
import { CrmPageContext } from '#client/crm/foundation/shared/crmPage.ts'

const submissionOf = (id: string, created_date: string, label: string) => ({
  id,
  created_date,
  label: id,
  target_id: 'target',
  targetVersion: 1,
  target: { label, scope: 'REP', scopeId: 'ada@example.com', startsOn: '2026-01-01', endsOn: '2026-03-31' },
})

test('whoever reads only their own submissions sees the target as they have submitted it last', async () => {
  const submissions = [
    submissionOf('second', '2026-02-01T09:00:00Z', 'Spring, and more'),
    submissionOf('first', '2026-01-01T09:00:00Z', 'Spring'),
  ]
  vi.spyOn(httpClient, 'request').mockImplementation(({ url }) =>
    url.includes('/CrmForecastSubmission/') ? Promise.resolve({ data: submissions }) : new Promise(() => {}),
  )
  recordStore.clear()
  render(
    <AuthContext value={{ isLoadingAuth: false } as Auth}>
      <CrmPageContext value={{ section: 'forecast-planning', open: () => {}, sections: null }}>
        <CrmForecastPlanning />
      </CrmPageContext>
    </AuthContext>,
    { wrapper: MemoryRouter },
  )
  expect(await screen.findByRole('button', { name: 'Forecast target: Spring, and more' })).toBeTruthy()
})
