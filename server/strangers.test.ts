import { expect, test } from 'vitest'
import { idOf, openEverything } from '#tests/everything.ts'

// Goes through all that can be called, as somebody who owns another workspace and has learnt the ids of ours.

const { call, calls, fill, inputOf, make, markSecrets, readRecords, samples } = await openEverything()

test('who calls about something of their own, and names ours beside it, reads and changes nothing of it', async () => {
  for (const kind of samples.keys()) await make(kind)
  await markSecrets()
  const { id: workspace } = await call('una', 'POST /workspaces', { name: 'Trap' })
  const own = { person: 'una', workspace, prefix: 'own' }

  const found: string[] = []
  let before = await readRecords()
  for (const each of calls) {
    if (each.name.includes(' /auth/')) continue
    const input = inputOf(each, true)
    for (const { about } of each.rules) {
      if (!about) continue
      await make(about[0], own).catch(() => {}) // some need a second workspace
      input[about[1]] = idOf(about[0], own)
    }
    for (const field of ['workspace_id', 'workspaceId']) if (field in input) input[field] = workspace
    const answer = await call('una', ...fill(each.request, input), { 'x-workspace-id': workspace })
    if (JSON.stringify(answer)?.includes('A secret')) found.push(`${each.name} tells`)
    const after = await readRecords()
    for (const [id, held] of before) if (after.get(id) !== held) found.push(`${each.name} changes ${id}`)
    before = after
  }
  expect(found).toEqual([])
}, 180_000) // one function after another, some of which print or begin a process
