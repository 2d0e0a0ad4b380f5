import { render, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import { SpaceFolderCard } from '#client/spaces/shared/SpaceFolderCard.tsx'
import { type Tree, TreeContext } from '#client/spaces/tree/TreeContext.ts'
import type { RecordOf } from '#common/core/records.ts'

test.for([
  ['EDIT', 1],
  ['VIEW', 0],
] as const)('an admin who has %s on an empty folder is offered its first list: %i', async ([level, count]) => {
  let asked = 0
  httpClient.transport = async () => {
    asked++
    return { status: 200, data: { data: level } }
  }
  const space = { id: 'harbour', name: 'Harbour' } as RecordOf<'Space'>
  const folder = { id: `sheds-${level}`, name: 'Sheds' } as RecordOf<'Folder'>
  render(
    <AuthContext value={{ user: { email: 'ada@example.com' } } as Auth}>
      <TreeContext value={{ canManageLists: true } as Tree}>
        <SpaceFolderCard space={space} folder={folder} listCount={0}>
          {null}
        </SpaceFolderCard>
      </TreeContext>
    </AuthContext>,
  )
  await expect.poll(() => asked).toBeGreaterThan(0)
  await expect.poll(() => screen.queryAllByRole('button', { name: 'New list' }).length).toBe(count)
})
