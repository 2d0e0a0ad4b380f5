import { act, render, screen } from '@testing-library/react'
import { createMemoryRouter, RouterProvider } from 'react-router'
import { expect, test, vi } from 'vitest'
import { ProcessDesigner } from '#client/automations/process/ProcessDesigner.tsx'
import { newProcessDraft, readProcessDraft, storeProcessDraft } from '#client/automations/process/processDraft.ts'
import { type CurrentAccess, WorkspaceAccessContext } from '#client/core/access/useWorkspaceAccess.ts'
import { recordStore } from '#client/core/data/records.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import { AppDialogsProvider } from '#client/ui/feedback/AppDialogsProvider.tsx'
import { newProcessStep, startProcessPlan } from '#common/automations/process/startProcess.ts'

test('whoever opens the page again goes on choosing among the lists that there are, however late these come', async () => {
  let answer: (lists: { data: object[] }) => void = () => {}
  const lists = new Promise<{ data: object[] }>(resolve => (answer = resolve))
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => {
    if (url.includes('/List')) return lists
    return { data: url.includes('/Space') ? [{ id: 'hall', name: 'Hall' }] : [] }
  })
  recordStore.clear()
  const steps = [{ ...newProcessStep('task', 'en'), listId: '' }]
  const plan = { ...startProcessPlan('Purchase', 'en'), steps }
  storeProcessDraft('workspace', { ...newProcessDraft(), plan })
  const access = { canManageLists: true, canManageSpaces: true } as CurrentAccess
  const element = (
    <WorkspaceAccessContext value={access}>
      <AppDialogsProvider>
        <ProcessDesigner workspaceId="workspace" onClose={() => {}} onPublished={() => {}} />
      </AppDialogsProvider>
    </WorkspaceAccessContext>
  )
  render(<RouterProvider router={createMemoryRouter([{ path: '/', element }])} />)
  await screen.findByText('Where the answers lie') // the spaces are there
  const found = ['Orders', 'Repairs'].flatMap(name => [
    { id: name, name, space_id: 'hall' },
    { id: `${name} forms`, name, space_id: 'hall', list_type: 'form' },
  ])
  await act(async () => answer({ data: found }))
  expect(readProcessDraft('workspace')).toMatchObject({ formListId: '', plan: { steps: [{ listId: '' }] } })
})
