import { request } from 'node:http'
import { expect, test } from 'vitest'
import spaces from '#server/spaces/feature.ts'
import { setDisk } from '#tests/disk.ts'
import { openTestDoor } from '#tests/door.ts'

/** A door of its own: what people send today counts there until its end. */
async function openFullDoor(megabytes: { size: number; free: number }) {
  setDisk(megabytes)
  const { call, door } = await openTestDoor([spaces])
  const url = `${await door.listen()}/api/uploads`
  async function upload(text: string) {
    const body = new FormData()
    body.set('purpose', 'task_attachment')
    body.set('file', new Blob([text]), 'photo')
    return (await fetch(url, { method: 'POST', body, headers: { authorization: 'Bearer ada' } })).json()
  }
  /** Sends the beginning of a form with a file. `length`: so long it says that it is. */
  function begin(person: string, length?: number, path = '') {
    const headers = { authorization: `Bearer ${person}`, 'content-type': 'multipart/form-data; boundary=b' }
    const said = length && { 'content-length': length }
    const sending = request(url + path, { method: 'POST', headers: { ...headers, ...said } }).on('error', () => {})
    const field = (name: string) => `--b\r\ncontent-disposition: form-data; name="${name}"`
    sending.write(`${field('purpose')}\r\n\r\nclip\r\n${field('file')}; filename="film"\r\n\r\nfilm`)
    return sending
  }
  return { call, upload, begin }
}

/** Sends on until not even a few bytes are taken. */
async function exhaust(send: (text: string) => Promise<boolean>) {
  for (let bytes = 2 ** 19; bytes > 100;) if (!(await send('x'.repeat(bytes)))) bytes /= 2
}
const search = { query: {}, text: 'x'.repeat(900) }

test('an office that has sent many files can send no more of them today, and goes on with all else', async () => {
  const { call, upload } = await openFullDoor({ size: 40, free: 20 })
  await exhaust(async text => {
    const { storage_key, delete_token } = await upload(text)
    if (storage_key) await call('ada', `DELETE /uploads/platform/${storage_key}?delete_token=${delete_token}`)
    return !!storage_key
  })
  expect(await call('bea', 'POST /entities/List/filter', search)).toEqual([])
  const list = { name: 'Plans', space_id: 'studio', description: 'x'.repeat(900) }
  expect(await call('ada', 'POST /entities/List', list)).toMatchObject({ name: 'Plans' })
})

test('whoever can write no more today still reads', async () => {
  const { call } = await openFullDoor({ size: 40, free: 20 })
  await exhaust(async name => (await call('ada', 'POST /entities/List', { name })) !== '507 DISK_FULL')
  expect(await call('ada', 'POST /entities/List/filter', search)).toEqual([])
})

test('nobody fills the disk with files that do not say how long they are, nor with many at the same moment', async () => {
  const { call, begin } = await openFullDoor({ size: 400, free: 140 }) // one account gets 10 MB of it
  const status = new Promise(resolve =>
    begin('ada')
      .on('response', answer => resolve(answer.statusCode))
      .end('\r\n--b--'),
  )
  expect(await status).toBe(400)

  const announce = (person: string) => {
    const upload = { id: crypto.randomUUID(), purpose: 'clip', name: 'trip', type: '', size: 2 * 2 ** 20 }
    return call(person, 'POST /uploads/parts', upload)
  }
  const sending = begin('ada', 9 * 2 ** 20)
  await expect.poll(() => announce('ada')).toBe('429 TOO_MANY_FILES')
  expect(await announce('bea')).toEqual({ offset: 0 })
  sending.destroy()
  await expect.poll(() => announce('ada')).toEqual({ offset: 0 })
})

test('nobody fills the disk with pictures that are only looked at', async () => {
  const { begin } = await openFullDoor({ size: 400, free: 140 })
  const answerTo = (sending: ReturnType<typeof begin>) =>
    new Promise(resolve => sending.on('response', answer => resolve(answer.statusCode)))
  expect(await answerTo(begin('ada', undefined, '/prepare-image').end('\r\n--b--'))).toBe(400)
  const sending = [9, 9].map(megabytes => begin('ada', megabytes * 2 ** 20, '/prepare-image'))
  expect(await Promise.race(sending.map(answerTo))).toBe(429) // the other one is still on its way
  for (const each of sending) each.destroy()
})
