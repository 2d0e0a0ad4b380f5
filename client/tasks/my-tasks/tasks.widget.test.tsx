import { cleanup, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { afterEach, expect, test } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { setActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import TasksWidget from '#client/tasks/my-tasks/tasks.widget.tsx'

const { transport } = httpClient
afterEach(() => {
  cleanup()
  httpClient.transport = transport
})

test('the simple home also shows a task of a partner that names nobody', async () => {
  setActiveWorkspaceId('branch')
  httpClient.transport = async ({ url, data }) => {
    if (url?.includes('listRoutedTasks')) return { status: 200, data: { data: ['tent'] } }
    const isFound = url?.includes('/Task/') && String(data).includes('"tent"')
    return { status: 200, data: isFound ? [{ id: 'tent', title: 'Put up the tent' }] : [] }
  }
  render(
    <MemoryRouter>
      <AuthContext value={{ user: { email: 'bea@example.com' } } as Auth}>
        <TasksWidget widget={{ id: 'tasks', width: 2, height: 2 }} rows={3} />
      </AuthContext>
    </MemoryRouter>,
  )
  expect(await screen.findAllByText('Put up the tent')).not.toHaveLength(0)
})
