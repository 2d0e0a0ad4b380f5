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

/** Opens the page with a process that lacks its lists, which come once `answer` is called. */
async function open() {
  let answer: (lists: { data: object[] }) => void = () => {}
  const lists = new Promise<{ data: object[] }>(resolve => (answer = resolve))
  const spaces = [
    { id: 'hall', name: 'Hall' },
    { id: 'cellar', name: 'Cellar', is_archived: true },
  ]
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => {
    if (url.includes('/List')) return lists
    return { data: url.includes('/Space') ? spaces : [] }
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
  return answer
}

const listsIn = (space_id: string, name: string) => [
  { id: name, name, space_id },
  { id: `${name} forms`, name, space_id, list_type: 'form' },
]

test.each([
  ['has to choose among several lists', 'hall', { formListId: '', plan: { steps: [{ listId: '' }] } }],
  [
    'gets no list of an archived space',
    'cellar',
    { formListId: 'Orders forms', plan: { steps: [{ listId: 'Orders' }] } },
  ],
])('whoever opens the page again %s, however late these come', async (_, space, draft) => {
  const answer = await open()
  await act(async () => answer({ data: [...listsIn('hall', 'Orders'), ...listsIn(space, 'Repairs')] }))
  expect(readProcessDraft('workspace')).toMatchObject(draft)
})
