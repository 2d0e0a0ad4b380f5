import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test } from 'vitest'
import { type CurrentAccess, WorkspaceAccessContext } from '#client/core/access/useWorkspaceAccess.ts'
import { registerPages } from '#client/core/navigation/pageRegistry.ts'
import { SimpleColumn } from '#client/shell/simple/SimpleColumn.tsx'

test('the meetings lead to the rooms also where there is no sidebar', () => {
  const page = async () => ({ default: () => null })
  registerPages({ Meet: page, Rooms: page })
  render(
    <MemoryRouter initialEntries={['/Meet']}>
      <WorkspaceAccessContext value={{ loading: true } as CurrentAccess}>
        <SimpleColumn isChat={false} />
      </WorkspaceAccessContext>
    </MemoryRouter>,
  )
  expect(screen.getByRole('link', { name: 'Rooms' })).toHaveProperty('pathname', '/Rooms')
})
