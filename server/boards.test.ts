import { expect, test } from 'vitest'
import type { Feature } from '#server/core/feature.ts'
import { openTestDoor } from '#tests/door.ts'

const features = import.meta.glob<Feature>(['/server/{admin,documents,documents/boards,roles,workspaces}/feature.ts'], {
  import: 'default',
  eager: true,
})
const { call } = await openTestDoor(Object.values(features))
const run = async (person: string, name: string, input: object) => {
  const answer = await call(person, `POST /functions/${name}`, input)
  return answer.data ?? answer
}
const addBoard = async (type: string, person = 'ada', more = {}) =>
  run(person, 'createCanvas', {
    scope_type: 'WORKSPACE',
    scope_id: 'x',
    type,
    title: 'Pier',
    is_private: false,
    ...more,
  })
const note = (id: string, textRich = '') => ({ id, type: 'sticky', x: 100, y: 100, w: 200, h: 150, textRich })

test('who saves a board too late changes nothing, and gets what the other has saved', async () => {
  const { canvas } = await addBoard('WHITEBOARD')
  expect(canvas).toMatchObject({ version: 1, content_json: { page: {}, elements: [] } })
  const save = (person: string, base_version: number, ...elements: object[]) =>
    run(person, 'updateCanvasContent', { canvas_id: canvas.id, base_version, content_json: { page: {}, elements } })
  expect(await save('bea', 1, note('el_1', 'Ropes'))).toMatchObject({ ok: true, canvas: { version: 2 } })
  const late = await save('ada', 1, note('el_2'))
  expect(late).toMatchObject({ ok: false, canvas: { version: 2, content_json: { elements: [{ textRich: 'Ropes' }] } } })
  const both = await Promise.all([save('ada', 2, note('el_2')), save('bea', 2, note('el_3'))])
  expect(both.filter(({ ok }) => ok)).toHaveLength(1)
})

test('a large board is saved as a whole', async () => {
  const { canvas } = await addBoard('WHITEBOARD')
  const elements = Array.from({ length: 250 }, (_, at) => note(`el_${at}`, 'طناب'.repeat(2000)))
  const saving = { canvas_id: canvas.id, base_version: 1, content_json: { page: {}, elements } }
  expect(await run('ada', 'updateCanvasContent', saving)).toMatchObject({ ok: true })
})

test('a board takes only content of its own sort, and only from those who may change it', async () => {
  const { canvas } = await addBoard('MINDMAP', 'bea')
  const save = (person: string, content_json: object) =>
    run(person, 'updateCanvasContent', { canvas_id: canvas.id, base_version: 1, content_json })
  const node = { id: 'n_1', text: 'Harbour', parentId: null }
  expect(await save('ada', { page: {}, elements: [] })).toContain('400')
  expect(await save('ada', { nodes: [node, node] })).toContain('400')
  expect(await save('una', { nodes: [node] })).toContain('403')
  expect(await save('gil', { nodes: [node] })).toMatch(/40[34]/)
  await call('ada', `PATCH /entities/Canvas/${canvas.id}`, { version: 9, content_json: { nodes: [node] } })
  expect(await call('ada', `GET /entities/Canvas/${canvas.id}`)).toMatchObject({
    version: 1,
    content_json: { nodes: [] },
  })
  expect(await addBoard('MINDMAP', 'gil')).toMatch(/40[34]/)
  expect(await addBoard('MINDMAP', 'bea', { scope_type: 'SPACE', scope_id: 'none' })).toMatch(/40[034]/)
})
