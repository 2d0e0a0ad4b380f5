import sharp from 'sharp'
import { expect, test } from 'vitest'
import type { PropertyValueRow } from '#common/crm/properties/functions.ts'
import type { Feature } from '#server/core/feature.ts'
import { named, openTestDoor } from '#tests/door.ts'
import { taskEdit } from '#tests/taskEdit.ts'

const features = import.meta.glob<Feature>(
  ['./{admin,roles,spaces,tasks,website,workspaces}/feature.ts', './crm/**/feature.ts'],
  {
    import: 'default',
    eager: true,
  },
)
const { call, door } = await openTestDoor(Object.values(features))

let keys = 0
async function ask(person: string, name: string, input: object) {
  const answer = await call(person, `POST /functions/${name}`, input, named(`${keys++}`))
  return answer.data ?? answer
}

test('the picture of a product is unavailable for whom its task is closed, and for all once its file has gone', async () => {
  const address = await door.listen()
  const form = new FormData()
  form.set('purpose', 'task_attachment')
  const picture = await sharp({ create: { width: 2, height: 2, channels: 3, background: 'red' } })
    .png()
    .toBuffer()
  form.set('file', new Blob([new Uint8Array(picture)], { type: 'image/png' }), 'oar.png')
  const headers = { authorization: 'Bearer ada' }
  const file = await (await fetch(`${address}/api/uploads`, { method: 'POST', body: form, headers })).json()

  await ask('ada', 'updateMembershipPermissions', {
    workspace_id: 'workspace',
    membership_id: 'member-bea',
    permissions: ['crm.access'],
  })
  const list = { name: 'Pictures', space_id: 'studio', is_private: true }
  const { id: list_id } = await call('ada', 'POST /entities/List', list)
  const task = crypto.randomUUID()
  const attachments = [{ id: 'oar', ...file }]
  await call('ada', `POST /tasks/${task}/edits`, taskEdit({ title: 'Oars', list_id, attachments }, 'create'))
  const { id: target_id } = await ask('ada', 'saveProduct', { name: 'Oar' })
  const schema = { type: 'files', target: 'PRODUCT', catalogRole: 'IMAGE', publish: true }
  const { id: property_id } = await ask('ada', 'configureProperty', { name: 'Picture', ...schema })
  const target = { target_kind: 'CrmProduct', target_id }
  const value = { task_id: task, id: 'oar' }
  expect(await ask('ada', 'saveProperty', { ...target, property_id, value })).toEqual({ property_id })

  const isUnavailable = async (person: string) =>
    ((await ask(person, 'readProperties', target)) as PropertyValueRow[])[0]!.isUnavailable
  expect([await isUnavailable('ada'), await isUnavailable('bea')]).toEqual([undefined, true])
  await call('ada', `POST /tasks/${task}/edits`, taskEdit({ attachments: [] }))
  expect(await isUnavailable('ada')).toBe(true)
})
