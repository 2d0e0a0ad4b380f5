import { expect, test } from 'vitest'
import { z } from 'zod'
import { change, read } from '#common/core/functions.ts'
import { REQUEST_SUBJECT_HEADER } from '#common/core/requests.ts'
import { member } from '#server/core/access.ts'
import { type Feature, feature } from '#server/core/feature.ts'
import { setSuspended } from '#server/core/reach/suspension.ts'
import {
  byLink,
  endPublicLinks,
  listPublicLinks,
  makePublicLink,
  openPublicLink,
} from '#server/sharing/shared/publicLinks.ts'
import { named, openTestDoor } from '#tests/door.ts'

declare module '#common/core/records.ts' {
  interface Records {
    Dish: { name: string; is_private?: boolean; member_emails?: string[] }
  }
}

const functions = {
  sendRecipe: change<(input: { id: string; from: 'colleague' | 'business'; days?: number }) => string>(),
  readRecipe: read<(input: { token: string }) => string>(),
  cookRecipe: change<(input: { token: string }) => boolean>(),
}
const recipes = feature(functions, f => {
  f.record('Dish', {
    fields: { name: z.string(), is_private: z.boolean().optional(), member_emails: z.array(z.string()).optional() },
    parent: 'Workspace',
    isPlace: true,
    read: 'VIEW',
    write: 'EDIT',
  })
  const id = z.string()
  f.function(
    'sendRecipe',
    { input: { id, from: z.enum(['colleague', 'business']), days: z.number().optional() }, access: member },
    async ({ id, from, days }, c) => {
      const until = days === undefined ? undefined : new Date(Date.now() + days * 86_400_000)
      return makePublicLink(c, { purpose: 'recipe', kind: 'Dish', record: await c.get('Dish', id), from, until })
    },
  )
  const input = { token: z.string() }
  f.function('readRecipe', { input, access: byLink('recipe', { most: 30 }) }, async ({ token }, c) => {
    const { record, own } = await openPublicLink<'Dish'>(c, 'recipe', token)
    return `${record.name} of ${(await own.list('Dish')).length}`
  })
  f.function('cookRecipe', { input, access: byLink('recipe'), once: 'ROLE' }, async ({ token }, c) => {
    const link = await openPublicLink(c, 'recipe', token)
    return (await endPublicLinks(c, [link])) === 1
  })
})
const admin = import.meta.glob<Feature>('/server/{admin,roles,sharing,spaces,tasks,workspaces}/**/feature.ts', {
  import: 'default',
  eager: true,
})
const { call, database, door } = await openTestDoor([recipes, ...Object.values(admin)])

const add = async (name: string, more = {}) => (await call('ada', 'POST /entities/Dish', { name, ...more })).id
const run = async (person: string, name: string, input: object) => {
  const answer = await call(person, `POST /functions/${name}`, input)
  return answer.data ?? answer
}
const send = (id: string, from: string, more = {}) => run('bea', 'sendRecipe', { id, from, ...more })
const look = (token: string) => run('nobody', 'readRecipe', { token })
const expired = '404 LINK_EXPIRED'

test('a colleague’s link shows what they may read by now, and one of the business outlasts that', async () => {
  const id = await add('Soup', { is_private: true, member_emails: ['bea@example.com'] })
  await add('Secret sauce', { is_private: true })
  const [shared, sent] = [await send(id, 'colleague'), await send(id, 'business')]
  expect([await look(shared), await look(sent)]).toEqual(['Soup of 1', 'Soup of 2'])

  await call('ada', `PATCH /entities/Dish/${id}`, { member_emails: [] })
  expect([await look(shared), await look(sent)]).toEqual([expired, 'Soup of 2'])
  await call('ada', `PATCH /entities/Dish/${id}`, { member_emails: ['bea@example.com'] })
  expect(await look(shared)).toBe('Soup of 1')

  await run('ada', 'saveSharingRules', { private_attachment_links: true })
  expect([await look(shared), await look(sent)]).toEqual([expired, 'Soup of 2'])
  expect(await send(id, 'colleague')).toBe('403 PUBLIC_LINKS_CLOSED')
  await run('ada', 'saveSharingRules', { private_attachment_links: false })

  await setSuspended(database, 'workspace', true)
  expect([await look(shared), await look(sent)]).toEqual([expired, expired])
  await setSuspended(database, 'workspace', false)
})

test('a link ends with its record, after its time, and when somebody ends it', async () => {
  const id = await add('Bread')
  const [sent, late, other] = [
    await send(id, 'business'),
    await send(id, 'business', { days: -1 }),
    await send(id, 'business'),
  ]
  expect([await look(sent), await look(late), await look(`${sent}x`)]).toEqual(['Bread of 3', expired, expired])
  const list = () => door.change({ account: '', email: '' }, c => listPublicLinks(c, 'recipe', id))
  expect(await list()).toMatchObject([{ expires_at: null }, { expires_at: null }])

  // It is used once, also if two do that at the same time.
  const cooked = await Promise.all([1, 2].map(() => run('nobody', 'cookRecipe', { token: other })))
  expect(cooked.filter(each => each === true)).toHaveLength(1)
  expect(await list()).toHaveLength(1)

  await call('ada', `DELETE /entities/Dish/${id}`)
  expect(await look(sent)).toBe(expired)
})

test('what a colleague has shared stays closed when they have left and come back', async () => {
  const id = await add('Pie')
  const [shared, sent] = [await send(id, 'colleague'), await send(id, 'business')]
  const bea = { workspace_id: 'workspace', membership_id: 'member-bea', action: 'remove' }
  expect(await run('ada', 'manageMembership', bea)).toHaveProperty('membership')
  const { token } = await call('ada', 'POST /workspaces/workspace/invites', { role_id: 'workspace-user' })
  expect(await call('bea', `POST /workspace-invites/${token}/accept`)).toHaveProperty('workspace')
  expect([await look(shared), await look(sent)]).toEqual([expired, expect.stringContaining('Pie')])
  expect(await look(await send(id, 'colleague'))).toContain('Pie')
})

test('a request that has used up its link was done, and what is kept of it opens nothing', async () => {
  const id = await add('Cake')
  const [token, other] = [await send(id, 'business'), await send(id, 'business')]
  const headers = { [REQUEST_SUBJECT_HEADER]: id, ...named('cook') }
  const cook = () => call('nobody', 'POST /functions/cookRecipe', { token }, headers)
  expect([await cook(), await cook()]).toEqual([{ data: true }, '409 REQUEST_DONE'])
  expect(await look(other)).toContain('Cake')
  const kept = await database.query('select from request where strpos(to_jsonb(request)::text, $1) > 0', [token])
  expect(kept).toEqual([])
})

test('whoever tries links from one address is stopped', async () => {
  const tries = []
  for (let attempt = 0; attempt < 31; attempt++) tries.push(await look(`guess-${attempt}`))
  expect(tries.at(-1)).toBe('429 TOO_MANY_ATTEMPTS')
})
