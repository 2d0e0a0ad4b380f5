import { expect, test } from 'vitest'
import { startingSite } from '#common/website/startingSite.ts'
import console from '#server/console/feature.ts'
import { updateAccount } from '#server/core/accounts/accounts.ts'
import website from '#server/website/feature.ts'
import { openTestDoor } from '#tests/door.ts'

const { call, database, door } = await openTestDoor([console, website], { PLATFORM_ADMINS: 'una@example.com' })
await updateAccount(database, 'una', { email_verified: true })
await updateAccount(database, 'gil', { role: 'STAFF', operator_role: 'operator' })
await updateAccount(database, 'bea', { role: 'STAFF', operator_role: 'support' })

const withTitle = (en: string) => {
  const { home } = startingSite.pages
  return { ...startingSite, pages: { ...startingSite.pages, home: { ...home!, title: { en, fa: en } } } }
}

test('operators save the website, anybody reads it, and whoever was overtaken gets the newer one', async () => {
  expect(await call('nobody', 'GET /marketing/site')).toEqual({ content: startingSite, revision: '' })
  const save = (person: string, title: string, revision: string) =>
    call(person, 'PUT /marketing/site', { content: withTitle(title), revision })
  expect([await save('ada', 'Mine', ''), await save('bea', 'Mine', '')]).toEqual(Array(2).fill('403 OPERATORS_ONLY'))

  const first = await save('una', 'First', '')
  expect(await save('gil', 'Second', '')).toBe('409 WEBSITE_CHANGED')
  const second = await save('gil', 'Second', first.revision)
  const late = await door.inject({
    method: 'PUT',
    url: '/api/marketing/site',
    headers: { authorization: 'Bearer una' },
    payload: { content: withTitle('Third'), revision: first.revision },
  })
  expect([late.statusCode, late.json()]).toMatchObject([409, { saved: second, savedBy: 'gil@example.com' }])
  expect(await call('nobody', 'GET /marketing/site')).toEqual({
    content: withTitle('Second'),
    revision: second.revision,
  })
})

test('the website takes no address that could harm its visitors', async () => {
  const { revision } = await call('una', 'GET /marketing/site')
  const company = { id: 'one', enabled: false, name: { en: '', fa: '' }, url: 'javascript:alert(1)', logo: '' }
  const content = { ...startingSite, companies: [company] }
  expect(await call('una', 'PUT /marketing/site', { content, revision })).toBe('400 WEBSITE_INCOMPLETE')
})

test('visitors write, a few times, and operators say what has become of it', async () => {
  const form = { name: 'Nil', email: 'nil@example.com', message: 'How much is it?', team_size: '12' }
  expect(await call('nobody', 'POST /marketing/site/messages', { ...form, email: 'nil' })).toBe('400 WRONG_INPUT')
  for (let sent = 0; sent < 5; sent++) await call('nobody', 'POST /marketing/site/messages', form)
  expect(await call('nobody', 'POST /marketing/site/messages', form)).toBe('429 TOO_MANY_ATTEMPTS')

  expect(await call('bea', 'GET /marketing/site/messages')).toBe('403 OPERATORS_ONLY')
  const { items } = await call('gil', 'GET /marketing/site/messages')
  expect(items).toHaveLength(5)
  expect(items[0]).toMatchObject({ ...form, company: '', status: 'received', admin_note: '' })
  const path = `PATCH /marketing/site/messages/${items[0].id}`
  expect(await call('ada', path, { status: 'resolved' })).toBe('403 OPERATORS_ONLY')
  await call('gil', path, { note: 'Called back' })
  await call('una', path, { status: 'in_progress' }) // she has not seen his note
  const after = await call('gil', 'GET /marketing/site/messages')
  expect(after.items[0]).toMatchObject({ status: 'in_progress', admin_note: 'Called back' })
  expect(await call('una', path, { note: 'Too dear for him' })).toBe('409 NOTE_CHANGED')
  const both = { note: 'Called back. Too dear for him', known_note: 'Called back' }
  expect(await call('una', path, both)).toMatchObject({ admin_note: both.note })
})
