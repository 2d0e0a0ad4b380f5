import { expect, test } from 'vitest'
import { z } from 'zod'
import { feature } from '#server/core/feature.ts'
import { interruptDue } from '#server/core/jobs/fromBackup.ts'
import { job } from '#server/core/jobs/jobs.ts'
import { openTestDoor } from '#tests/door.ts'

declare module '#common/core/records.ts' {
  interface Records {
    Parcel: { state: string }
  }
}
const post = job<{ parcel: string }>('post')

test('what was due when a backup was made does not leave once more, and what is planned for later does', async () => {
  const parcels = feature({}, f => {
    f.record('Parcel', { parent: 'Workspace', read: 'VIEW', write: 'SYSTEM', fields: { state: z.string() } })
    f.job(post, () => {})
    f.beside(interruptDue(post, 'parcel', 'LEAVING'))
  })
  const { call, door } = await openTestDoor([parcels])
  const change = (work: Parameters<typeof door.change>[1]) =>
    door.change({ account: 'ada', email: 'ada@example.com' }, work)
  await change(async c => {
    for (const [id, wait] of [['old', 0] as const, ['new', 60_000] as const]) {
      await c.systemIn('workspace').create('Parcel', { id, state: 'QUEUED' })
      await c.start(post, { parcel: id }, { after: new Date(Date.now() + wait) })
    }
  })
  await door.ready()
  const stateOf = async (id: string) => (await call('ada', `GET /entities/Parcel/${id}`)).state
  expect([await stateOf('old'), await stateOf('new')]).toEqual(['LEAVING', 'QUEUED'])
})
