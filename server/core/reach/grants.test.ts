/*
 * Sends requests for grants through the HTTP door and checks who can then read or change what. The
 * kinds of record are made up for this: gardens hold plants and plants hold labels, next to bare
 * lists and tasks. `call` turns a success into its parsed body and a refusal into its status code,
 * so a test compares either one directly. All tests share one copied database and one counter for
 * gardens, and the table at the end names gardens that earlier tests have made, so they have to
 * run together and in this order.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { beforeAll, expect, test } from 'vitest'
import { z } from 'zod'
import { taskReaders } from '#common/access/sharing.ts'
import { openDatabase } from '#server/core/database/database.ts'
import { openDoor } from '#server/core/door/door.ts'
import type { Http } from '#server/core/door/http.ts'
import { feature } from '#server/core/feature.ts'
import { readSettings } from '#server/core/settings.ts'
import { copyDatabase } from '#tests/copyDatabase.ts'
import { renewSessions } from '#tests/people.ts'

/**
 * Merges the made-up kinds into the shared `Records` type, so that `f.record` accepts their names.
 * This exists for the type checker alone; at run time it is `park` that registers them.
 */
declare module '#common/core/records.ts' {
  interface Records {
    Garden: { name: string; is_private?: boolean; member_emails?: string[] }
    Plant: { garden_id: string; title: string }
    Label: { plant_id: string; text: string }
  }
}

const park = feature({}, f => {
  const name = z.string()
  const garden = { name, is_private: z.boolean().optional(), member_emails: z.array(z.string()).optional() }
  f.record('Garden', { fields: garden, parent: 'Workspace', read: 'VIEW', write: 'EDIT', isPlace: true })
  f.record('Plant', { fields: { garden_id: name, title: name }, parent: 'Garden', read: 'VIEW', write: 'EDIT' })
  // Writing a label takes only COMMENT, whereas a plant takes EDIT. This difference lets a test
  // tell a commenter from an editor.
  f.record('Label', { fields: { plant_id: name, text: name }, parent: 'Plant', read: 'VIEW', write: 'COMMENT' })
  // Of these, only who reaches them matters here.
  f.record('List', { fields: {} as never, parent: 'Garden', read: 'VIEW', write: 'EDIT', isPlace: true })
  f.record('Task', { fields: {} as never, parent: 'List', read: 'VIEW', write: 'EDIT', readers: taskReaders })
})

let http: Http
beforeAll(async () => {
  const folder = mkdtempSync(join(tmpdir(), 'ririda-'))
  await copyDatabase(join(folder, 'database'))
  const database = await openDatabase(join(folder, 'database'))
  await renewSessions(database)
  http = openDoor(database, [park], readSettings({}))
  // Vitest runs a function returned from `beforeAll` once the tests are done. The server closes
  // first, so that it no longer works in the folder when that is removed.
  return async () => {
    await http.close()
    rmSync(folder, { recursive: true })
  }
})

/** What the server answers to the owner (ada), a member (bea) or a guest (gil). */
async function call(person: string, request: string, payload?: object) {
  // Splits at the space: 'POST EntityAccess/filter' becomes the method POST and the path below
  // `/api/entities/`. A path with a space of its own would be cut off there.
  const [method, path] = request.split(' ') as ['GET' | 'POST' | 'PATCH' | 'DELETE', string]
  const headers = { authorization: `Bearer ${person}`, 'x-workspace-id': 'workspace' }
  const { statusCode, body } = await http.inject({ method, url: `/api/entities/${path}`, headers, payload })
  // An empty body stays an empty string, as `JSON.parse` would throw on it.
  const answer = body && JSON.parse(body)
  return statusCode < 300 ? answer : statusCode
}
/**
 * `rest` is spread last, so it can replace the USER type, as the grants to a role or to the
 * workspace do.
 */
const grantOn = (entity_type: string, entity_id: string, principal_id: string, access_level: string, rest = {}) => ({
  entity_type,
  entity_id,
  principal_type: 'USER',
  principal_id,
  access_level,
  ...rest,
})
const gil = 'gil@example.com'

let count = 0
/** A garden of this person's with two plants, of which the first has a label. */
async function newGarden(person = 'ada') {
  // The first call makes `garden-1` with the plants `garden-1-a` and `garden-1-b`, and
  // `garden-1-label` on the first of them. Tests build these ids by hand.
  const id = `garden-${++count}`
  await call(person, 'POST Garden', { id, name: 'Roses' })
  for (const plant of ['a', 'b'])
    await call(person, 'POST Plant', { id: `${id}-${plant}`, garden_id: id, title: plant })
  await call(person, 'POST Label', { id: `${id}-label`, plant_id: `${id}-a`, text: 'Good' })
  return id
}

test('there is one grant for each person, however it is written and also if several arrive at once', async () => {
  const id = await newGarden()
  const spelled = [' GIL@example.com', gil, 'Gil@Example.com ']
  // `writeGrant` trims and lowercases all three to one address. It also locks the garden's row
  // before it looks for an existing grant, so the later arrivals wait, find the first one and
  // update it instead of adding their own.
  await Promise.all(spelled.map(email => call('ada', 'POST EntityAccess', grantOn('Garden', id, email, 'VIEW'))))
  // The route takes any text as type, and 'member' is brought into the form USER. The key is
  // therefore the same again, and this changes the level of the one grant to EDIT.
  await call('ada', 'POST EntityAccess', grantOn('Garden', id, gil, 'EDIT', { principal_type: 'member' }))
  const [first, ...others] = await call('ada', 'POST EntityAccess/filter', { query: { entity_id: id } })
  expect(others).toEqual([])
  expect(first).toMatchObject({ principal_type: 'USER', principal_id: gil, access_level: 'EDIT' })
  expect(await call('gil', `PATCH Plant/${id}-a`, { title: 'c' })).toMatchObject({ title: 'c' })

  // Somebody else's grant becomes Gil's, and so takes the place of the one that he had.
  const bea = await call('ada', 'POST EntityAccess', grantOn('Garden', id, 'bea@example.com', 'VIEW'))
  // The patched grant now has the same key as Gil's. So Bea's is removed and Gil's keeps its id
  // but takes over her level, which lowers him from EDIT to VIEW.
  const moved = await call('ada', `PATCH EntityAccess/${bea.id}`, { principal_id: gil })
  expect(moved).toMatchObject({ id: first.id, access_level: 'VIEW' })
  expect(await call('ada', 'POST EntityAccess/filter', { query: { entity_id: id } })).toHaveLength(1)
})

test('a grant names somebody in a few words', async () => {
  const { id } = await call('ada', 'POST Garden', { name: 'Rock' })
  // One character more than the 500 that `short` allows. The route's own input limits `source`,
  // but not `principal_id`, whose limit stands in the fields of the record.
  for (const endless of [{ principal_id: 'a'.repeat(501) }, { source: 'a'.repeat(501) }])
    expect(
      await call('ada', 'POST EntityAccess', { ...grantOn('Garden', id, 'gil@example.com', 'VIEW'), ...endless }),
    ).toBe(400)
})

test('nobody takes away what others have granted, by calling it their own', async () => {
  const [hers, his] = [await newGarden(), await newGarden('bea')]
  const denial = grantOn('Garden', hers, gil, 'DENY')
  const { id } = await call('ada', 'POST EntityAccess', denial)
  // Bea manages `his`, so a check of the new place alone would let her carry the denial off to her
  // own garden. The patch is refused because the place differs from the earlier one.
  expect(await call('bea', `PATCH EntityAccess/${id}`, { entity_id: his })).toBe(400)
  // The place stays the same here, so this gets as far as the check of her rights on `hers`, where
  // she lacks MANAGE.
  expect(await call('bea', `PATCH EntityAccess/${id}`, { access_level: 'VIEW' })).toBe(403)
  expect(await call('ada', `GET EntityAccess/${id}`)).toMatchObject(denial)
})

test('a grant to a role or to all holds at once, and so does its end', async () => {
  const id = await newGarden()
  const role = grantOn('Garden', id, 'workspace-guest', 'VIEW', { principal_type: 'ROLE' })
  const { id: grant } = await call('ada', 'POST EntityAccess', role)
  expect(await call('gil', `GET Plant/${id}-a`)).toMatchObject({ title: 'a' })
  await call('ada', `DELETE EntityAccess/${grant}`)
  // What somebody may not view is answered as if it did not exist: 404, not 403.
  expect(await call('gil', `GET Plant/${id}-a`)).toBe(404)

  await call('ada', 'POST EntityAccess', grantOn('Garden', id, 'workspace', 'VIEW', { principal_type: 'WORKSPACE' }))
  expect(await call('gil', `GET Plant/${id}-a`)).toMatchObject({ title: 'a' })
  // Gil is covered by both grants now, VIEW through the workspace and DENY through his role, and
  // the denial wins.
  await call('ada', 'POST EntityAccess', { ...role, access_level: 'DENY' })
  expect(await call('gil', `GET Plant/${id}-a`)).toBe(404)
})

test('a list leaves somebody out who would reach it through what it lies in', async () => {
  await call('ada', 'POST List', { id: 'list', garden_id: await newGarden() })
  // No `principal_type` is given, and the override still applies to bea as a person.
  const override = { list_id: 'list', principal_id: 'bea@example.com', override_type: 'DENY' }
  const { id } = await call('ada', 'POST ListOverride', override)
  expect(await call('bea', 'GET List/list')).toBe(404)
  // The same principal on the same list gets the same id back, so the single delete below is
  // enough to let her in again.
  expect(await call('ada', 'POST ListOverride', override)).toMatchObject({ id })
  await call('ada', `DELETE ListOverride/${id}`)
  expect(await call('bea', 'GET List/list')).toMatchObject({ id: 'list' })
})

test('whoever made something lets others into it alone, and into what lies in it', async () => {
  const id = await newGarden('bea')
  // A plant is no place of its own, so its author may grant on it with EDIT. On a garden, which is
  // a place, even the author would need MANAGE.
  await call('bea', 'POST EntityAccess', grantOn('Plant', `${id}-a`, gil, 'COMMENT'))
  expect(await call('gil', `GET Label/${id}-label`)).toMatchObject({ text: 'Good' })
  expect(await call('gil', 'POST Label', { plant_id: `${id}-a`, text: 'Dull' })).toMatchObject({ text: 'Dull' })
  expect(await call('gil', `PATCH Plant/${id}-a`, { title: 'Mine' })).toBe(403)
  // The grant reaches down to the label, but neither sideways to the other plant nor up to the
  // garden.
  expect([await call('gil', `GET Plant/${id}-b`), await call('gil', `GET Garden/${id}`)]).toEqual([404, 404])
  expect(await call('bea', `PATCH Plant/${id}-a`, { title: 'Hers' })).toMatchObject({ title: 'Hers' })
})

test('whoever names somebody on a task learns first whether that person can see it', async () => {
  const garden = await newGarden()
  await call('ada', 'POST List', { id: 'jobs', garden_id: garden })
  // Gil follows this task but has no grant on the list or the garden, so the task alone is open to
  // him.
  await call('ada', 'POST Task', { id: 'dust', list_id: 'jobs', followers: ['Gil@example.com'] })
  await call('ada', 'POST Task', { id: 'sort', list_id: 'jobs' })
  const check = (task: string, user_email: string) => call('bea', `POST Task/${task}/access-check`, { user_email })
  // Bea is the one who asks. `canShare` is about her, not about the person she names: ada made the
  // tasks, and bea does not manage them.
  const answer = { hasAccess: true, hasSpaceAccess: true, canShare: false, isIntern: false }
  expect(await check('sort', ' Ada@example.com')).toEqual(answer)
  expect(await check('dust', gil)).toEqual({ ...answer, hasSpaceAccess: false })
  expect(await check('sort', gil)).toEqual({ ...answer, hasAccess: false, hasSpaceAccess: false })
  expect(await check('sort', 'eve@example.com')).toMatchObject({ hasAccess: false })

  await call('ada', 'POST EntityAccess', grantOn('List', 'jobs', gil, 'VIEW'))
  // The grant opens the list and the task in it. `hasSpaceAccess` looks at the outermost place,
  // the garden, and so remains false.
  expect(await check('sort', gil)).toEqual({ ...answer, hasSpaceAccess: false })
})

// `garden-1` is ada's and `garden-3` is bea's, made in the tests above. Gil is tried on the latter
// because he was granted something on the former and can see it. The blank principal is trimmed to
// nothing and falls below the minimum length of 1.
test.for([
  ['on what one does not manage', 'bea', grantOn('Garden', 'garden-1', gil, 'VIEW'), 403],
  ['on what one does not see', 'gil', grantOn('Garden', 'garden-3', gil, 'MANAGE'), 404],
  ['on what is not there', 'ada', grantOn('Garden', 'nowhere', gil, 'VIEW'), 404],
  ['on the workspace, which goes by roles', 'ada', grantOn('Workspace', 'workspace', gil, 'MANAGE'), 403],
  ['of an unknown level', 'ada', grantOn('Garden', 'garden-1', gil, 'ALL'), 400],
  ['to nobody', 'ada', grantOn('Garden', 'garden-1', ' ', 'VIEW'), 400],
] as const)('no grant %s', async ([, person, grant, refusal]) => {
  expect(await call(person, 'POST EntityAccess', grant)).toBe(refusal)
})
