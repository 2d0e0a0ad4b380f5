import { render, screen } from '@testing-library/react'
import { expect, onTestFinished, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { RequestError } from '#client/core/http/RequestError.ts'
import { setActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { forgetSessionUser, rememberSessionUser } from '#client/core/session/sessionUser.ts'
import { taskEditStore } from '#client/core/tasks/taskEditStore.ts'
import { submitTaskUpdate } from '#client/core/tasks/taskWrites.ts'
import { UnsentNotice } from '#client/tasks/UnsentNotice.tsx'

test.for([
  [false, /kept on this device/],
  [true, /Keep this page open/],
] as const)('what waits for the connection is told, with a full device (%s) too', async ([isFull, notice]) => {
  const { transport } = httpClient
  httpClient.transport = async config => {
    throw new RequestError('Network Error', 'ERR_NETWORK', config)
  }
  rememberSessionUser({ id: 'ada', email: 'ada@example.com' } as never)
  setActiveWorkspaceId('w')
  const full = () => {
    throw new DOMException('', 'QuotaExceededError')
  }
  const devices = isFull
    ? [localStorage, sessionStorage].map(device => vi.spyOn(device, 'setItem').mockImplementation(full))
    : []
  onTestFinished(() => {
    taskEditStore.withdraw('t')
    for (const device of devices) device.mockRestore()
    forgetSessionUser()
    httpClient.transport = transport
  })

  expect(await submitTaskUpdate('t', { title: 'Tent' })).toMatchObject({
    isKept: true,
    task: { id: 't', title: 'Tent' },
  })
  render(<UnsentNotice />)
  expect(await screen.findByText(notice)).toBeTruthy()
})
