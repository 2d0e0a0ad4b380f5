import { renderHook, waitFor } from '@testing-library/react'
import type { ReactNode } from 'react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { type CurrentAccess, WorkspaceAccessContext } from '#client/core/access/useWorkspaceAccess.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import { useSegmentWords } from '#client/crm/segments/useSegmentWords.ts'

const Workspace = ({ children }: { children: ReactNode }) => (
  <MemoryRouter>
    <WorkspaceAccessContext value={{ canAccessApp: () => true } as unknown as CurrentAccess}>
      {children}
    </WorkspaceAccessContext>
  </MemoryRouter>
)

test('a segment says of a checkbox what somebody has chosen', async () => {
  const current = { type: 'checkbox', target: 'CUSTOMER', visibility: 'SHARED' }
  const newsletter = { id: 'news', key: 'news', name: 'Newsletter', current }
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => ({
    data: url.includes('CrmProperty') ? [newsletter] : [],
  }))
  const conditions = ['true', 'false'].map(value => ({ field: 'own_news', op: 'is', value }))
  const definition = { customers: { operator: 'AND' as const, conditions }, records: [] }
  const { result } = renderHook(() => useSegmentWords().describe(definition), { wrapper: Workspace })
  await waitFor(() => expect(result.current).toEqual(['Newsletter is Yes', 'Newsletter is No']))
})
