import { createEvent, fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { setActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { moveListInHierarchy } from '#client/spaces/actions/moves.tsx' // else the first drag waits for it
import { normalizeHierarchyDragPayload, taskDragSourceProps } from '#client/spaces/shared/hierarchyDrag.ts'
import { landingSide, putAt } from '#client/spaces/tree/putAt.ts'
import { useHierarchyDrop } from '#client/spaces/tree/useHierarchyDrop.ts'
import { usePlaces } from '#client/ui/destination/usePlaces.ts'
import { AppDialogsProvider } from '#client/ui/feedback/AppDialogsProvider.tsx'
import { createDefaultStatuses } from '#common/tasks/statusWorkflow.ts'

const neighbours = ['a', 'b', 'c', 'd']

test.each([
  ['b', 'd', 'acdb', 'after'],
  ['d', 'b', 'adbc', 'before'],
  ['x', 'b', 'axbcd', 'before'],
])('%s dropped on %s gives %s, and a line %s it says so', (moved, target, order, side) => {
  expect(putAt(neighbours, moved, target).join('')).toBe(order)
  expect(
    landingSide(
      neighbours.map(id => ({ id })),
      moved,
      target,
    ),
  ).toBe(side)
})

test.each([
  [{ kind: 'LIST', id: '7', label: 'x'.repeat(200) }, 'list 7 180'],
  [{ kind: 'file', id: '7' }, ''],
  [{ kind: 'task' }, ''],
  ['text', ''],
])('what another window has written is checked: %j', (written, read) => {
  const payload = normalizeHierarchyDragPayload(written as never)
  expect(payload ? `${payload.kind} ${payload.id} ${payload.label.length}` : '').toBe(read)
})

/** What a browser hands along with a drag. */
function createTransfer() {
  const data = new Map<string, string>()
  return {
    get types() {
      return [...data.keys()]
    },
    setData: (type: string, text: string) => void data.set(type, text),
    getData: (type: string) => data.get(type) ?? '',
  }
}

function Place({ onDrop, onExpand }: { onDrop: (id: string) => void; onExpand: () => void }) {
  const { dragged, dropProps } = useHierarchyDrop({
    workspaceId: 'here',
    accepts: ({ kind, listId }) => kind === 'task' && listId !== 'this',
    onDrop: ({ id }) => onDrop(id),
    onExpand,
  })
  return <div {...dropProps}>{dragged ? 'Drop it' : 'Place'}</div>
}

test.each([
  ['a task', { workspace_id: 'here', list_id: 'other' }, ['seven']],
  ['one that is there already', { workspace_id: 'here', list_id: 'this' }, []],
  ['one of another workspace', { workspace_id: 'elsewhere', list_id: 'other' }, []],
])('a row takes what fits: %s', async (_, place, dropped) => {
  const onDrop = vi.fn<(id: string) => void>()
  const task = { id: 'seven', title: 'Task', ...place }
  render(
    <>
      <div {...taskDragSourceProps(task)}>Task</div>
      <Place onDrop={onDrop} onExpand={() => {}} />
    </>,
    { wrapper: AppDialogsProvider },
  )
  const dataTransfer = createTransfer()
  fireEvent.dragStart(screen.getByText('Task'), { dataTransfer })
  const over = createEvent.dragOver(screen.getByText('Place'), { dataTransfer })
  fireEvent(screen.getByText('Place'), over)
  expect(over.defaultPrevented).toBe(dropped.length > 0)
  fireEvent.drop(screen.getByText(dropped.length ? 'Drop it' : 'Place'), { dataTransfer })
  await expect.poll(() => onDrop.mock.calls.flat()).toEqual(dropped)
})

test('a closed row opens for whoever waits over it, and not for whoever passes', () => {
  vi.useFakeTimers()
  const onExpand = vi.fn<() => void>()
  render(
    <>
      <div {...taskDragSourceProps({ id: 'seven', title: 'Task' })}>Task</div>
      <Place onDrop={() => {}} onExpand={onExpand} />
    </>,
    { wrapper: AppDialogsProvider },
  )
  const dataTransfer = createTransfer()
  fireEvent.dragStart(screen.getByText('Task'), { dataTransfer })
  const place = screen.getByText('Place')
  fireEvent.dragOver(place, { dataTransfer })
  vi.advanceTimersByTime(500)
  fireEvent.dragLeave(place, { dataTransfer })
  vi.advanceTimersByTime(500)
  expect(onExpand).not.toHaveBeenCalled()
  fireEvent.dragOver(place, { dataTransfer })
  vi.advanceTimersByTime(600)
  expect(onExpand).toHaveBeenCalledOnce()
  vi.useRealTimers()
})

test.each(['Title', 'Menu'])(
  'who selects text in a field of a row, or presses a button of it, does not drag it: %s',
  name => {
    render(
      <div {...taskDragSourceProps({ id: 'seven' })} data-testid="row">
        <input aria-label="Title" />
        <input aria-label="Before" />
        <span data-no-hierarchy-drag="true">
          <button aria-label="Menu" />
        </span>
      </div>,
    )
    const row = screen.getByTestId('row')
    fireEvent.pointerDown(screen.getByLabelText(name))
    fireEvent.blur(screen.getByLabelText('Before'))
    expect(row.getAttribute('draggable')).toBe('false')
    fireEvent.pointerUp(window)
    expect(row.getAttribute('draggable')).toBe('true')
  },
)

test.each([
  ['leaves a private space', 'closed', 'open', true],
  ['comes into what a partner shares', 'open', 'shared', true],
  ['stays open', 'open', 'other', false],
  ['gets more private', 'open', 'closed', false],
  ['has tasks whose status is missing there', 'photos', 'open', true],
  ['goes where there are more statuses', 'open', 'photos', false],
])('a list that %s is moved by a slip of the hand only where nothing of that stays', async (_, from, to, isAsked) => {
  setActiveWorkspaceId('here')
  const space = (id: string, more = {}) => ({ id, name: id, workspace_id: 'here', record_revision: '1', ...more })
  const spaces = [
    space('open'),
    space('other'),
    space('closed', { is_private: true }),
    space('shared', { interaction_access: { id: 'link' } }),
    space('photos', { statuses: [...createDefaultStatuses(), { value: 'waits', name: 'Waits for photo' }] }),
  ]
  const moved = vi.fn<() => void>()
  httpClient.transport = async ({ method, url }) => {
    if (method === 'PATCH') moved()
    const rows = url.includes('/Space') ? spaces : []
    return { status: 200, data: { rows, hasMore: false, next: null, counts: { waits: 1 } } }
  }
  const Names = () => usePlaces().spaces.map(({ name }) => <p key={name}>{name}</p>)
  render(<Names />)
  await screen.findByText('shared')
  const payload = normalizeHierarchyDragPayload({ kind: 'list', id: 'plans', label: 'Plans', spaceId: from })!
  const confirm = vi.fn<() => Promise<boolean>>(async () => false)
  await moveListInHierarchy(payload, spaces.find(({ id }) => id === to) as never, {}, { confirm } as never)
  expect([confirm.mock.calls.length, moved.mock.calls.length]).toEqual(isAsked ? [1, 0] : [0, 1])
})
