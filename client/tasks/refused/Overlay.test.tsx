import { act, render } from '@testing-library/react'
import { expect, onTestFinished, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { RequestError } from '#client/core/http/RequestError.ts'
import { setActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { forgetSessionUser, rememberSessionUser } from '#client/core/session/sessionUser.ts'
import { taskEditStore } from '#client/core/tasks/taskEditStore.ts'
import { submitTaskUpdate } from '#client/core/tasks/taskWrites.ts'
import RefusedEditsCompanion from '#client/tasks/refused/Overlay.slot.tsx'
import { toast } from '#client/ui/feedback/toast.ts'

vi.mock('#client/ui/feedback/toast.ts', { spy: true })

test('a status set without a connection does not jump back without a word', async () => {
  const { transport } = httpClient
  let code = 'ERR_NETWORK'
  httpClient.transport = async config => {
    const response = { status: 403, data: { message: 'You may only view this.' } }
    throw new RequestError('Refused', code, config, ...(code ? [] : [response as never]))
  }
  rememberSessionUser({ id: 'ada', email: 'ada@example.com' } as never)
  setActiveWorkspaceId('w')
  onTestFinished(() => {
    taskEditStore.withdraw('t')
    forgetSessionUser()
    httpClient.transport = transport
  })
  render(<RefusedEditsCompanion />)
  await submitTaskUpdate('t', { status: 'done' })
  expect(toast).not.toHaveBeenCalled()

  code = ''
  await act(() => taskEditStore.flush())
  await vi.waitFor(() => expect(toast).toHaveBeenCalledOnce())
  expect(vi.mocked(toast).mock.lastCall![0]).toMatchObject({ description: 'You may only view this.' })
})
