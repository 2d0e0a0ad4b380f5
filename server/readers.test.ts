import { expect, test } from 'vitest'
import { idOf, openEverything } from '#tests/everything.ts'

// Goes through all that can be called, as somebody who may look at a space and no more.

const { call, calls, fill, inputOf, make, readRecords, samples } = await openEverything()

/** Where they take part by being there, and what is about their own account, such as signing out. */
const isTheirOwn = (name: string) =>
  ['callAccept', 'callEnd', 'joinRoom', 'leaveRoom'].includes(name) || name.includes(' /auth/')

/** What anybody asks the assistant is counted for the whole workspace. */
const isCounter = (id: string) => id === idOf('WorkspaceAIUsage')

test('who may only read changes nothing', async () => {
  for (const kind of samples.keys()) await make(kind)
  for (const entity_type of ['Space', 'ChatChannel']) {
    const grant = { entity_type, entity_id: idOf(entity_type), access_level: 'VIEW' }
    await call('ada', 'POST /entities/EntityAccess', {
      ...grant,
      principal_type: 'USER',
      principal_id: 'gil@example.com',
    })
  }

  const changes: string[] = []
  let before = await readRecords()
  for (const each of calls) {
    if (each.request.startsWith('GET') || isTheirOwn(each.name)) continue
    await call('gil', ...fill(each.request, inputOf(each)))
    const after = await readRecords()
    for (const [id, held] of before) if (after.get(id) !== held && !isCounter(id)) changes.push(`${each.name}: ${id}`)
    before = after
  }
  for (const kind of samples.keys())
    if (typeof (await call('gil', `PATCH /entities/${kind}/${idOf(kind)}`, {})) !== 'string') changes.push(kind)
  expect(changes).toEqual([])
  // They were let in all the time.
  expect(await call('gil', `GET /entities/Task/${idOf('Task')}`)).toMatchObject({ id: idOf('Task') })
}, 180_000) // one function after another, some of which print or begin a process
