import { randomUUID } from 'node:crypto'
import { BufferSource, Input, WEBM } from 'mediabunny'
import { expect, test } from 'vitest'
import type { Feature } from '#server/core/feature.ts'
import { openTestDoor } from '#tests/door.ts'
import { recordFilm } from '#tests/recordFilm.ts'

const features = import.meta.glob<Feature>('/server/{clips,roles,workspaces}/**/feature.ts', {
  import: 'default',
  eager: true,
})
const { call, door } = await openTestDoor(Object.values(features))
const address = await door.listen()

const lengthOf = (film: Uint8Array<ArrayBuffer>) =>
  new Input({ formats: [WEBM], source: new BufferSource(film) }).getDurationFromMetadata()

async function sendPart(person: string, take: string, offset: number, part: BlobPart) {
  const form = new FormData()
  form.set('offset', String(offset))
  form.set('file', new Blob([part]))
  const headers = { authorization: `Bearer ${person}` }
  await fetch(`${address}/api/uploads/parts/${take}`, { method: 'POST', body: form, headers })
}

test('a recording becomes a clip in which people can jump, once all of it has arrived', async () => {
  const film = await recordFilm()
  expect(await lengthOf(film)).toBeNull()
  const [id, take, half] = [randomUUID(), randomUUID(), Math.floor(film.length / 2)]
  await call('bea', 'POST /uploads/parts', { id: take, purpose: 'clip', name: 'Tour.webm', type: 'video/webm' })
  const choices = {
    source: 'tab',
    quality: 'balanced',
    include_system_audio: true,
    audio_device_id: 'none',
    camera_enabled: false,
    camera_device_id: 'none',
    bubble_position: 'top-left',
  }
  const save = async (person: string, more = {}) => {
    const clip = { id, take, size: film.length, name: 'Tour', duration_ms: 3000, choices, ...more }
    const answer = await call(person, 'POST /functions/saveRecordedClip', clip)
    return answer.data ?? answer
  }
  await sendPart('bea', take, 0, film.slice(0, half))
  expect(await save('bea')).toEqual({ received: half })
  await sendPart('bea', take, half, film.slice(half))
  expect(await save('ada')).toEqual({ received: 0 }) // it is not theirs
  await save('bea')
  await expect.poll(async () => (await save('bea')).clip).toMatchObject({ name: 'Tour', created_by: 'bea@example.com' })
  expect(await save('ada')).toBe('403 FORBIDDEN')

  const [clip] = await call('ada', 'GET /entities/ScreenClip')
  const answer = await fetch(address + clip.file_url, { headers: { authorization: 'Bearer ada' } })
  expect(await lengthOf(new Uint8Array(await answer.arrayBuffer()))).toBe(3)
  expect(await call('gil', `GET /entities/ScreenClip/${id}`)).toBe('404 NOT_FOUND')
})

test('all members see a clip, its author and admins change it, and one made for a message is its author’s', async () => {
  const form = new FormData()
  form.set('purpose', 'clip')
  form.set('file', new File([await recordFilm()], 'Film.webm', { type: 'video/webm' }))
  const headers = { authorization: 'Bearer gil' }
  const { file_url } = await (await fetch(`${address}/api/uploads`, { method: 'POST', body: form, headers })).json()
  const add = (person: string, more = {}) =>
    call(person, 'POST /functions/addClip', { id: randomUUID(), name: 'Film', duration_ms: 3000, file_url, ...more })
  expect(await add('bea')).toBe('400 WRONG_INPUT')
  const shared = (await add('gil')).data.clip.id
  const own = (await add('gil', { is_private: true })).data.clip.id
  const rename = async (person: string, id: string) => {
    const answer = await call(person, `PATCH /entities/ScreenClip/${id}`, { name: person })
    return answer.name ?? answer
  }
  expect([await rename('gil', shared), await rename('bea', shared), await rename('ada', shared)]).toEqual([
    'gil',
    '403 FORBIDDEN',
    'ada',
  ])
  expect([await rename('gil', own), await rename('bea', own)]).toEqual(['gil', '404 NOT_FOUND'])

  const star = (clip_id: string) => call('bea', 'POST /entities/ScreenClipStar', { clip_id })
  expect(await star(own)).toBe('404 NOT_FOUND')
  const starred = await star(shared)
  expect(starred).toMatchObject({ clip_id: shared })
  await call('bea', `DELETE /entities/ScreenClipStar/${starred.id}`)
  expect(await call('bea', 'GET /entities/ScreenClipStar')).toEqual([])
})
