import { render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { RequestError } from '#client/core/http/RequestError.ts'
import { SalesTargetReport } from '#client/crm/forecasts/SalesTargetReport.tsx'
import type { RecordOf } from '#common/core/records.ts'

test('whoever sees no amounts reads the target that was set for them, and why nothing is added up', async () => {
  const response = { status: 403, data: { code: 'FIELD_HIDDEN' }, headers: {} } as never
  vi.spyOn(httpClient, 'request').mockRejectedValue(new RequestError('', '', undefined, response))
  const target = { id: 'spring', label: 'Spring', scope: 'REP', scopeId: 'bea@example.com', measure: 'WON_VALUE' }
  const planned = { target: '5000', currency: 'EUR', startsOn: '2026-01-01', endsOn: '2026-03-31', timezone: 'UTC' }
  render(<SalesTargetReport target={{ ...target, ...planned } as RecordOf<'CrmSalesTarget'>} onClose={() => {}} />)
  expect(await screen.findByText(/counts something that you may not see/)).toBeTruthy()
  expect(screen.getByText(/5,000/)).toBeTruthy()
  expect(screen.queryByRole('button', { name: 'Try again' })).toBeNull()
})
