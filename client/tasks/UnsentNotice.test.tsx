import { render, screen } from '@testing-library/react'
import { expect, onTestFinished, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { RequestError } from '#client/core/http/RequestError.ts'
import { setActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { forgetSessionUser, rememberSessionUser } from '#client/core/session/sessionUser.ts'
import { taskEditStore } from '#client/core/tasks/taskEditStore.ts'
import { submitTaskUpdate } from '#client/core/tasks/taskWrites.ts'
import { UnsentNotice } from '#client/tasks/UnsentNotice.tsx'

const diskFull = {
  status: 507,
  data: { code: 'DISK_FULL', message: 'No room' },
}

test.for([
  ['the connection', false, undefined, /^Your changes are kept on this device and sent when/],
  ['the connection, with a full device', true, undefined, /^This task change is waiting.+Keep this page open/],
  ['room on the server', false, diskFull, /^The server has no room left.+whoever runs it. Your changes are kept/],
  ['room on both', true, diskFull, /^The server has no room left.+Keep this page open/],
] as const)('what waits for %s is told', async ([, isFull, answer, notice]) => {
  const { transport } = httpClient
  httpClient.transport = async config => {
    throw new RequestError('Network Error', 'ERR_NETWORK', config, answer)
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
