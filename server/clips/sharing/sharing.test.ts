import { randomUUID } from 'node:crypto'
import { expect, test } from 'vitest'
import type { Feature } from '#server/core/feature.ts'
import { named, openTestDoor } from '#tests/door.ts'
import { recordFilm } from '#tests/recordFilm.ts'
import { taskEdit } from '#tests/taskEdit.ts'

const features = import.meta.glob<Feature>(
  '/server/{admin,automations,calls,chat,clips,comments,interactions,people,roles,spaces,tasks,workflows,workspaces}/**/feature.ts',
  { import: 'default', eager: true },
)
const { call, door } = await openTestDoor(Object.values(features))
const address = await door.listen() // from then on jobs are done

async function ask(person: string, name: string, input: object, key?: string) {
  const answer = await call(person, `POST /functions/${name}`, input, named(key))
  return answer.data ?? answer
}
const film = await recordFilm()
async function addClip(person: string, more = {}) {
  const form = new FormData()
  form.set('purpose', 'clip')
  form.set('file', new File([film], 'Film.webm', { type: 'video/webm' }))
  const headers = { authorization: `Bearer ${person}` }
  const { file_url } = await (await fetch(`${address}/api/uploads`, { method: 'POST', body: form, headers })).json()
  const { clip } = await ask(person, 'addClip', {
    id: randomUUID(),
    name: 'Tour',
    duration_ms: 3000,
    file_url,
    ...more,
  })
  return clip
}
const addFolder = (name: string, parent_folder_id: string | null = null) =>
  call('ada', 'POST /entities/ScreenClipFolder', { name, parent_folder_id })
const open = async (person: string, path: string) =>
  (await fetch(address + path, { headers: { ...(person && { authorization: `Bearer ${person}` }) } })).status

test('a folder goes into a conversation as one message, however often its answer is lost, and its readers play the films', async () => {
  const folder = await addFolder('Training')
  const below = await addFolder('New people', folder.id)
  const first = await addClip('ada', { folder_id: folder.id, is_private: true })
  await addClip('ada', { folder_id: below.id })
  await addClip('bea', { folder_id: below.id, is_private: true }) // the owner could read it, and has not asked for it
  const { channel } = await ask('ada', 'createDM', { userId: 'bea@example.com' })
  expect(await open('bea', first.file_url)).toBe(404)
  const sharing = { folder_id: folder.id, mode: 'chat', target_id: channel.id }
  for (const _ of ['once', 'again']) await ask('ada', 'shareClips', sharing, 'training')
  const messages = await call('bea', `GET /entities/ChatMessage?channel_id=${channel.id}`)
  expect(messages).toMatchObject([{ body_rich: 'Training · 2 clips', attachments: [{}, {}] }])
  expect(await open('bea', first.file_url)).toBe(200)
  expect(await call('ada', `GET /entities/ScreenClip/${first.id}`)).toMatchObject({ shared_targets: ['chat'] })
  expect(await call('ada', `GET /entities/ScreenClipFolder/${folder.id}`)).toMatchObject({ last_shared_mode: 'chat' })

  // Nobody passes on what they do not see, nor writes where they may not.
  const own = await addClip('ada', { is_private: true })
  expect(await ask('bea', 'shareClips', { clip_id: own.id, mode: 'chat', target_id: channel.id })).toBe('404 NOT_FOUND')
  const others = await addClip('gil')
  expect(await ask('gil', 'shareClips', { clip_id: others.id, mode: 'chat', target_id: channel.id })).toBe(
    '404 NOT_FOUND',
  )
})

test('on a task a clip stands once, also if somebody comments with it', async () => {
  const { id: list_id } = await call('ada', 'POST /entities/List', { name: 'Gates', space_id: 'studio' })
  const task = randomUUID()
  await call('ada', `POST /tasks/${task}/edits`, taskEdit({ title: 'Test the gate', list_id }, 'create'))
  const clip = await addClip('bea')
  const share = (person: string, mode: string, more = {}) =>
    ask(person, 'shareClips', { clip_id: clip.id, mode, target_id: task, ...more })
  for (const _ of ['once', 'again']) expect(await share('bea', 'task')).toEqual({ count: 1 })
  await share('bea', 'activity', { note: 'Watch this' })
  const now = await call('ada', `GET /entities/Task/${task}`)
  expect(now.attachments).toMatchObject([{ clip_id: clip.id, source: 'screen_clip' }])
  expect(await call('ada', `GET /entities/Comment?task_id=${now.id}`)).toMatchObject([{ body_rich: 'Watch this' }])
  // The film stays with the task when the clip goes.
  await call('bea', `DELETE /entities/ScreenClip/${clip.id}`)
  expect(await open('ada', clip.file_url)).toBe(200)
})

test('whoever has the link of a clip plays it without an account, until somebody ends it', async () => {
  const clip = await addClip('bea')
  const share = async (person = 'ada') =>
    call(person, 'POST /clip-shares', { resourceType: 'clip', resourceId: clip.id })
  const { token } = await share()
  const look = (wanted: string) => call('nobody', `GET /public/clips/${encodeURIComponent(wanted)}`)
  const { items, type } = (await look(token)).share
  expect([type, items]).toMatchObject(['clip', [{ name: 'Tour', duration_ms: 3000, mime_type: 'video/webm' }]])
  expect(Object.keys(items[0]).sort()).toEqual(
    ['download_url', 'duration_ms', 'id', 'mime_type', 'name', 'playback_url'], // and nothing about people or places
  )
  expect([await open('', items[0].playback_url), await open('', clip.file_url)]).toEqual([200, 401])
  const other = token.replace(/^./, (letter: string) => (letter === 'a' ? 'b' : 'a'))
  for (const wrong of [other, '%00', "' or 1=1", 'x'.repeat(80)]) expect(await look(wrong)).toBe('404 LINK_EXPIRED')

  expect(await share('una')).toMatch(/^40[34]/)
  expect(await share('gil')).toBe('404 NOT_FOUND')
  await share('bea')
  expect(await call('bea', `GET /entities/ScreenClip/${clip.id}`)).toMatchObject({ link_count: 2 })
  expect(await ask('gil', 'endClipLinks', { clip_id: clip.id })).toBe('404 NOT_FOUND')
  expect(await ask('bea', 'endClipLinks', { clip_id: clip.id })).toEqual({ ended: 2, left: 0 })
  expect(await look(token)).toBe('404 LINK_EXPIRED')

  // Bea ends her own link to a clip of Ada, and hears that another still opens it.
  const { id } = await addClip('ada')
  for (const person of ['ada', 'bea']) await call(person, 'POST /clip-shares', { resourceType: 'clip', resourceId: id })
  expect(await ask('bea', 'endClipLinks', { clip_id: id })).toEqual({ ended: 1, left: 1 })
})

test('a folder’s link shows what comes into it, but never a clip that somebody keeps for themselves', async () => {
  const folder = await addFolder('For passengers')
  const { token } = await call('bea', 'POST /clip-shares', { resourceType: 'folder', resourceId: folder.id })
  const look = async () => (await call('nobody', `GET /public/clips/${token}`)).share
  expect(await look()).toEqual({ type: 'folder', name: 'For passengers', items: [] })
  const clip = await addClip('ada', { folder_id: folder.id, name: 'Gate' })
  await addClip('ada', { folder_id: folder.id, name: 'Own', is_private: true })
  expect((await look()).items.map(({ name }: { name: string }) => name)).toEqual(['Gate'])
  await call('ada', `DELETE /entities/ScreenClip/${clip.id}`)
  expect((await look()).items).toEqual([])
})

test('the owner can forbid links for everybody', async () => {
  const clip = await addClip('ada')
  const share = () => call('ada', 'POST /clip-shares', { resourceType: 'clip', resourceId: clip.id })
  const { token } = await share()
  const [security] = await call('ada', 'GET /entities/WorkspaceSecurity')
  const rules = { advanced_permissions: { private_attachment_links: true } }
  await door.change({ account: 'ada', email: 'ada@example.com' }, async c => {
    const inside = c.systemIn('workspace')
    await (security
      ? inside.update('WorkspaceSecurity', security.id, rules)
      : inside.create('WorkspaceSecurity', rules as never))
  })
  expect(await share()).toBe('403 PUBLIC_LINKS_CLOSED')
  expect(await call('nobody', `GET /public/clips/${token}`)).toBe('404 LINK_EXPIRED')
})

test('a rule sends each new recording into a conversation', async () => {
  const { channel } = await ask('ada', 'createDM', { userId: 'bea@example.com' })
  const trigger_json = { eventType: 'clip.recorded', filtersJson: {} }
  const rule = await ask('ada', 'createAutomationRule', {
    name: 'Show clips',
    scope_type: 'WORKSPACE',
    scope_id: 'workspace',
    run_as_user_email: 'ada@example.com',
    trigger_json,
    conditions_json: null,
    actions_json: [{ type: 'attach_clip_to_message', params: { channelId: channel.id, message: 'New: {{title}}' } }],
    is_active: true,
  })
  expect(rule).toMatchObject({ trigger_json })
  const { file_url } = await addClip('ada') // which is no recording
  const id = randomUUID()
  await door.change({ account: 'ada', email: 'ada@example.com' }, async c => {
    const inside = c.systemIn('workspace')
    const choices = { clip_type: 'screen_recording', source: 'tab', quality: 'high' } as const
    await inside.create('ScreenClip', { id, name: 'Pier', duration_ms: 3000, ...choices })
    await inside.update('ScreenClip', id, { file_url })
  })
  const last = async () => (await call('bea', `GET /entities/ChatMessage?channel_id=${channel.id}`))[0]
  await expect.poll(last).toMatchObject({ attachments: [{ clip_id: id }] })
})
