/*
 * Mounts `WorkspaceAccessProvider` around a small component that writes the rights it is handed as
 * text, and checks that text. The transport of the HTTP client is swapped for one that answers
 * from `records`, or fails while `isDown` is set, so a test decides what the server says by
 * changing these two variables. Transport and record store are shared, so both are reset after
 * each test.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { WorkspaceAccessProvider } from '#client/core/access/WorkspaceAccessProvider.tsx'
import { dispatchAppEvent } from '#client/core/data/changes.ts'
import { followChanges, recordStore } from '#client/core/data/records.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import { RequestError } from '#client/core/http/RequestError.ts'
import type { PreparedRequest } from '#client/core/http/sendByBrowser.ts'

/**
 * The membership below has this address in lower case, so the role must be found although the
 * spellings differ.
 */
const bea = { id: 'bea', email: 'Bea@example.com' }
const studio = { id: 'studio', owner_email: 'ada@example.com' }

/** What the server holds, by kind. */
let records: Record<string, object[]>
let isDown: boolean
const { transport } = httpClient

beforeEach(() => {
  isDown = false
  records = {
    WorkspaceMembership: [
      { id: 'm', workspace_id: 'studio', user_email: 'bea@example.com', role_id: 'r', status: 'active' },
    ],
    Role: [{ id: 'r', workspace_id: 'studio', name: 'Editor', permissions: ['teams.manage'] }],
    WorkspaceApp: [],
  }
  httpClient.transport = async (config: PreparedRequest) => {
    if (isDown)
      throw new RequestError('Refused', 'ERR_BAD_RESPONSE', config, {
        status: 500,
        data: {},
      })
    // The leading slash makes the first piece empty: `/a/Role/b` gives `Role`, which must be a key
    // of `records`.
    const kind = config.url!.split('/')[2]!
    return {
      status: 200,
      data: { rows: records[kind], hasMore: false, next: null },
    }
  }
})
afterEach(() => {
  httpClient.transport = transport
  recordStore.clear()
})

function Rights() {
  const access = useWorkspaceAccess()
  if (access.loading) return <output>loading</output>
  if (access.error) return <button onClick={access.reload}>Retry</button>
  // The function is handed over bare, so it has to work without its object as `this`.
  const apps = ['clips', 'members', 'crm'].filter(access.canAccessApp)
  return <output>{[access.roleName, access.canManageTeams && 'teams', ...apps].filter(Boolean).join()}</output>
}
const said = () => screen.queryByRole('status')?.textContent
const open = (workspace: { id: string } | null, rest: object = {}) =>
  render(
    <WorkspaceAccessProvider workspace={workspace} user={bea} {...rest}>
      <Rights />
    </WorkspaceAccessProvider>,
  )

test('a person may do what their role says, until somebody changes it', async () => {
  followChanges()
  open(studio)
  expect(said()).toBe('loading')
  await vi.waitFor(() => expect(said()).toBe('Editor,teams,clips'))

  // The row has to be there before the event: that carries no record, so the switched-off app can
  // only be learnt by asking the server again.
  records.WorkspaceApp = [
    { id: 'a', workspace_id: 'studio', app_key: 'clips', is_enabled: false, record_revision: '1' },
  ]
  dispatchAppEvent('ririda:entity-changed', {
    entity: 'WorkspaceApp',
    action: 'created',
    id: 'a',
    record: null,
    workspaceId: 'studio',
  })
  await vi.waitFor(() => expect(said()).toBe('Editor,teams'))
})

test('what cannot be read can be tried again', async () => {
  isDown = true
  const office = { id: 'office' } // nothing is known of it from earlier
  const onRetryWorkspace = vi.fn<() => void>()
  const { rerender } = open(office, { workspaceError: true, onRetryWorkspace })
  fireEvent.click(await screen.findByRole('button'))
  expect(onRetryWorkspace).toHaveBeenCalledOnce()

  isDown = false
  rerender(
    <WorkspaceAccessProvider workspace={office} user={bea}>
      <Rights />
    </WorkspaceAccessProvider>,
  )
  // The button is still there without `workspaceError`, because the reads made while the server
  // was down failed too. The transport ignores which workspace is asked for, so `office` gets the
  // same role.
  fireEvent.click(await screen.findByRole('button'))
  await vi.waitFor(() => expect(said()).toBe('Editor,teams,clips'))
})

test('without a workspace there is nothing to wait for', () => {
  open(null)
  // Read at once, without waiting: the first render must already be past loading.
  expect(said()).toBe('Member,clips')
})
