import { fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test } from 'vitest'
import { type CurrentAccess, WorkspaceAccessContext } from '#client/core/access/useWorkspaceAccess.ts'
import { languageStore } from '#client/core/text/languageStore.ts'
import { ArrangedWidgetGrid } from '#client/dashboards/board/ArrangedWidgetGrid.tsx'
import type { SimpleWidgetItem } from '#common/dashboards/simple/widgets.ts'

const access = {
  loading: false,
  workspace: { id: 'studio' },
  isAppVisible: () => true,
  canAccessApp: (app: string) => app !== 'vault',
  canManageMembers: true,
} as Partial<CurrentAccess> as CurrentAccess

const first: SimpleWidgetItem[] = [
  { id: 'members', width: 1, height: 1 },
  { id: 'vault', width: 1, height: 1 }, // which they may not open
  { id: 'remote', width: 3, height: 3 },
]
let now = first

/** As the editor keeps them. */
function show() {
  now = first
  const draw = () => (
    <MemoryRouter>
      <WorkspaceAccessContext value={access}>
        <ArrangedWidgetGrid widgets={now} onChange={change} onSettings={() => {}} />
      </WorkspaceAccessContext>
    </MemoryRouter>
  )
  function change(next: (before: SimpleWidgetItem[]) => SimpleWidgetItem[]) {
    now = next(now)
    view.rerender(draw())
  }
  const view = render(draw())
}

const press = (name: string, ...keys: string[]) => {
  for (const key of keys) fireEvent.keyDown(screen.getByRole('button', { name }), { key })
}
const sizeOf = (wanted: string) => {
  const { width, height } = now.find(({ id }) => id === wanted)!
  return [width, height]
}

test('people arrange widgets by keyboard, past what they can not see, and within the sizes that there are', () => {
  show()
  press('Move · Remote', 'ArrowLeft')
  expect(now.map(({ id }) => id)).toEqual(['remote', 'members', 'vault'])
  press('Move · Remote', 'ArrowUp') // it is the first
  press('Move · Remote', 'ArrowDown')
  expect(now.map(({ id }) => id)).toEqual(['members', 'remote', 'vault'])

  press('Resize · People', 'ArrowRight', 'ArrowDown')
  expect(sizeOf('members')).toEqual([2, 2])
  screen.getByText('Half · Medium')
  press('Resize · Remote', 'ArrowRight', 'ArrowDown', 'ArrowUp')
  expect(sizeOf('remote')).toEqual([3, 2])

  fireEvent.click(screen.getByRole('button', { name: 'Remove · People' }))
  expect(now.map(({ id }) => id)).toEqual(['remote', 'vault'])
})

test('in Persian the arrows go the other way', () => {
  languageStore.setLanguage('fa')
  show()
  press('تغییر اندازه · افراد', 'ArrowLeft')
  expect(sizeOf('members')).toEqual([2, 1])
  press('جابه‌جایی · افراد', 'ArrowLeft')
  expect(now.map(({ id }) => id)).toEqual(['vault', 'remote', 'members'])
  languageStore.setLanguage('en')
})
