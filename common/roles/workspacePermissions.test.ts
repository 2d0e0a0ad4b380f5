import { readdirSync, readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { PERMISSION_CATALOGUE } from '#common/access/permissionCatalogue.ts'
import { offeredPermissions } from '#common/roles/workspacePermissions.ts'

test('roles can be given exactly what the server asks for', () => {
  const server = readdirSync('server', { recursive: true, encoding: 'utf8' })
    .filter(file => file.endsWith('.ts') && !file.endsWith('.test.ts'))
    .map(file => `server/${file}`)
  const code = [...server, 'common/access/standing.ts', 'common/workspaces/workspaceInvitePolicy.ts']
    .map(file => readFileSync(file, 'utf8'))
    .join('\n')
  const keys = PERMISSION_CATALOGUE.flatMap(({ items }) => items.map(({ key }) => key))
  const offered = offeredPermissions.flatMap(({ items }) => items.map(({ key }) => key))
  expect(offered).toEqual(keys.filter(key => code.includes(`'${key}'`)))
})
