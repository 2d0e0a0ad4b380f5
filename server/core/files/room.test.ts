import { readdirSync, utimesSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { requireSpace } from '#server/core/files/room.ts'
import { openTestDoor } from '#tests/door.ts'

const { call, database, door, endWaits, folder } = await openTestDoor([])
const address = await door.listen()
const stored = () => readdirSync(join(folder, 'files'))

test('what would fill the disk, or comes from somebody who has sent too much today, is refused before it arrives', async () => {
  const begin = (size: number, person = 'ada') =>
    call(person, 'POST /uploads/parts', { id: `of-${size}`, purpose: 'clip', name: 'trip', type: '', size })
  expect(await begin(2000 * 2 ** 20)).toBe('413 FILE_TOO_LARGE')
  await expect(requireSpace(folder, 1e15)).rejects.toMatchObject({ code: 'DISK_FULL' })
  expect(await begin(1000)).toEqual({ offset: 0 })
  await database.query(`insert into file (key, account, name, type, size, sha256, secret, is_open)
    select number, 'bea', '', '', 1024 * 1024 * 1024, '', '', false from generate_series(1, 10) number`)
  expect([await begin(1000, 'bea'), await begin(1001)]).toEqual(['429 TOO_MANY_FILES', { offset: 0 }])
})

test('what nobody goes on sending goes after some days, and a call waits longer for its recorder', async () => {
  const before = stored()
  for (const [id, purpose] of Object.entries({ call: 'call_recording', left: 'clip', new: 'clip' })) {
    await call('ada', 'POST /uploads/parts', { id, purpose, name: 'trip', type: '', size: 10 })
    const form = new FormData()
    form.set('offset', '0')
    form.set('file', new Blob(['trip']))
    const headers = { authorization: 'Bearer ada' }
    await fetch(`${address}/api/uploads/parts/${id}`, { method: 'POST', body: form, headers })
  }
  const rows = await database.query<{ key: string }>(
    `select key from upload where id in ('call', 'left', 'new') order by id`,
  )
  const [recorded, left, kept] = rows.map(({ key }) => key) as [string, string, string]
  await database.query(`update upload set changed = now() - interval '9 days' where id in ('call', 'left')`)
  for (const key of [recorded, left, kept]) utimesSync(join(folder, 'files', key), 0, 0)
  await endWaits('tidyFiles')
  await expect.poll(() => stored().toSorted()).toEqual([...before, recorded, kept].toSorted())
})
