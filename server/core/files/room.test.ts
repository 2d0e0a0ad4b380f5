import { readdirSync, utimesSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { requireSpace } from '#server/core/files/room.ts'
import { openTestDoor } from '#tests/door.ts'

const { beOff, call, database, door, endWaits, folder, putBack } = await openTestDoor([])
const address = await door.listen()
const stored = () =>
  readdirSync(join(folder, 'files'), { withFileTypes: true }).flatMap(each => (each.isFile() ? each.name : []))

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

async function send(text: string) {
  const form = new FormData()
  form.set('purpose', 'task_attachment')
  form.set('file', new Blob([text]), 'plan.txt')
  const options = { method: 'POST', body: form, headers: { authorization: 'Bearer ada' } }
  return ((await (await fetch(`${address}/api/uploads`, options)).json()) as { storage_key: string }).storage_key
}

test('after days without a server nothing is deleted for one more: the clock or the database may be wrong', async () => {
  const key = await send('Tents')
  await database.query(`update file set unnamed = now() - interval '9 days' where key = $1`, [key])
  await beOff(3 * 24 * 60)
  await endWaits('tidyFiles')
  expect(await database.query(`select from job where id = 'tidyFiles' and due <= now() and not begun`)).toHaveLength(1)
  await database.query(`update outage set since = since - interval '1 day', until = until - interval '1 day'`)
  expect(stored()).toContain(key)
  await endWaits('tidyFiles')
  await expect.poll(stored).not.toContain(key)
})

test('files that only another database knows are not lost when this one was opened by mistake', async () => {
  const read = (key: string) => call('ada', `GET /uploads/platform/${key}`)
  const tidy = async () => {
    await endWaits('tidyFiles')
    await expect.poll(() => database.query(`select from job where id = 'tidyFiles' and begun`)).toEqual([])
  }
  const keys = [await send('Tents'), await send('Boats')] as const
  for (const key of keys) utimesSync(join(folder, 'files', key), 0, 0)

  // As in an older copy of the database.
  await database.query('create table newer as select * from file where key = any($1)', [keys])
  await database.query('delete from file where key = any($1)', [keys])
  await tidy()
  expect(stored()).not.toContain(keys[0])

  // The right one is back: one file is there again at night, and the other as soon as a server starts.
  await database.query('insert into file select * from newer where key = $1', [keys[0]])
  await tidy()
  expect([await read(keys[0]), await read(keys[1])]).toEqual(['Tents', '404 NOT_FOUND'])
  await database.query('insert into file select * from newer where key = $1', [keys[1]])
  await putBack(0)
  await expect.poll(() => read(keys[1])).toBe('Boats')
})
