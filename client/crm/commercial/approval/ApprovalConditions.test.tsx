import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { recordStore } from '#client/core/data/records.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import { ApprovalConditions } from '#client/crm/commercial/approval/ApprovalConditions.tsx'
import type { ApprovalCondition } from '#common/crm/commercial/approval/records.ts'

test('a limit for totals begins in the currency in which the workspace sells', async () => {
  const asked = vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => ({
    data: url.includes('/CrmProduct/') ? [{ id: 'tile', currency: 'TRY' }] : [],
  }))
  recordStore.clear()
  const onChange = vi.fn<(conditions: ApprovalCondition[]) => void>()
  render(
    <AuthContext value={{ isLoadingAuth: false } as Auth}>
      <ApprovalConditions conditions={[]} onChange={onChange} />
    </AuthContext>,
  )
  await vi.waitFor(() => expect(asked).toHaveBeenCalled())
  fireEvent.keyDown(screen.getByRole('button', { name: 'Add condition' }), { key: 'Enter' })
  fireEvent.click(await screen.findByRole('menuitem', { name: 'Total at least' }))
  expect(onChange).toHaveBeenCalledWith([{ kind: 'TOTAL_AT_LEAST', total: '1000', currency: 'TRY' }])
})
