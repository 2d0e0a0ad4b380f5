import { join } from 'node:path'
import { afterAll, expect, test, vi } from 'vitest'
import type { RecordOf } from '#common/core/records.ts'
import type { HostedDomains } from '#common/email/domains/functions.ts'
import domains from '#server/email/domains/feature.ts'
import { lookAtDomain } from '#server/email/domains/observeDomain.ts'
import hosting from '#server/email/hosting/feature.ts'
import inbox from '#server/inbox/feature.ts'
import notifications from '#server/notifications/feature.ts'
import workspaces from '#server/workspaces/feature.ts'
import { named, openTestDoor } from '#tests/door.ts'
import { startNameServer } from '#tests/nameServer.ts'
import { seedPartner } from '#tests/people.ts'

type Domain = RecordOf<'HostedDomain'>
const names = await startNameServer(join(process.env.TMPDIR ?? '/tmp', `ririda-names-${process.pid}`))
afterAll(() => names.stop())
const HOSTED_MAIL = JSON.stringify({
  domains: ['ririda.test'],
  host: 'mx.ririda.test',
  spf: 'include:ririda.test',
  smtp: 'smtp://127.0.0.1:1',
  dovecot: { host: '127.0.0.1', passwords: '/dev/null' },
})
const { call, database, door, endWaits, findStarted } = await openTestDoor(
  [domains, hosting, inbox, notifications, workspaces],
  {
    ...names.settings,
    HOSTED_MAIL,
  },
)
await seedPartner(database)

const homes: Record<string, string> = { ada: 'workspace', bea: 'workspace', pia: 'branch' }
async function ask(person: string, name: string, input: object = {}) {
  const headers = { ...named(crypto.randomUUID()), 'x-workspace-id': homes[person]! }
  const answer = await call(person, `POST /functions/${name}`, input, headers)
  return typeof answer === 'string' ? answer : answer.data
}
const find = async (person: string, name: string) =>
  ((await ask(person, 'listHostedDomains')) as HostedDomains).items.find(each => each.name === name)
async function prove(person: string, name: string) {
  const { id, challenge } = (await ask(person, 'reserveDomain', { name })) as Domain
  names.publish(`_ririda.${name} TXT ${challenge}`)
  await ask(person, 'observeDomain', { domain_id: id })
  return (await find(person, name))!
}
const passDays = (days: number) => vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + days * 24 * 3_600_000 })
afterAll(() => void vi.useRealTimers())
const told = async () =>
  ((await call('ada', 'GET /entities/InboxItem')) as RecordOf<'InboxItem'>[]).map(({ type }) => type).toSorted()
async function lookAtAll() {
  await endWaits('lookAtDomains')
  const left = `select from job where name = 'lookAtDomain' or name = 'lookAtDomains' and (begun or due <= now())`
  await expect.poll(() => database.query(left), { timeout: 30_000 }).toEqual([])
}

test('a domain is reserved by the owner alone, as people type it, and proved by its exact TXT record', async () => {
  expect(await ask('bea', 'reserveDomain', { name: 'oak.test' })).toBe('403 FORBIDDEN')
  for (const name of ['oak', '192.168.1.1', 'a b.test', 'oak.test; drop'])
    expect(await ask('ada', 'reserveDomain', { name })).toBe('400 WRONG_DOMAIN')
  expect(await ask('ada', 'reserveDomain', { name: 'team.ririda.test' })).toBe('409 DOMAIN_OF_PLATFORM')
  const { id, name, challenge } = await ask('ada', 'reserveDomain', { name: 'https://www.Oak.test/contact' })
  expect(name).toBe('oak.test')
  expect(await ask('ada', 'reserveDomain', { name: 'ada@oak.test' })).toBe('409 DOMAIN_EXISTS')

  names.publish(`_ririda.oak.test TXT ${challenge}x\0`)
  expect(await ask('ada', 'observeDomain', { domain_id: id })).toMatchObject({ ownership: 'UNVERIFIED' })
  names.publish(`_ririda.oak.test TXT ${challenge}`)
  expect(await ask('ada', 'observeDomain', { domain_id: id })).toMatchObject({ ownership: 'VERIFIED' })
  expect(await ask('pia', 'observeDomain', { domain_id: id })).toMatch(/^40[34]/)
})

test('a domain gets mail only once its DNS says so, and for as long as the owner wants it', async () => {
  const { id, revision, signing } = await prove('ada', 'elm.test')
  const operate = async (operation: string, revision: number) => {
    const asked = { domain_id: id, revision, operation }
    const review = await ask('ada', 'reviewDomainLifecycle', asked)
    return typeof review === 'string'
      ? review
      : ask('ada', 'operateDomain', { ...asked, reviewHash: review.reviewHash })
  }
  expect(await operate('DOMAIN_ACTIVATE', revision)).toBe('409 DNS_NOT_READY')
  names.publish('elm.test MX 10 MX.ririda.test.')
  names.publish('elm.test TXT v=spf1 mx include:ririda.test -all')
  names.publish(`ririda._domainkey.elm.test TXT v=DKIM1; k=rsa; p=${signing!.publicKey}`)
  names.publish('_dmarc.elm.test TXT v=DMARC1; p=reject')
  await ask('ada', 'observeDomain', { domain_id: id })
  expect(await operate('DOMAIN_ACTIVATE', revision - 1)).toBe('409 STALE')
  await operate('DOMAIN_ACTIVATE', revision)
  expect(await find('ada', 'elm.test')).toMatchObject({ activatedAt: expect.any(String), state: 'ACTIVE' })
  await operate('DOMAIN_SUSPEND', revision + 1)
  expect(await find('ada', 'elm.test')).toMatchObject({ state: 'SUSPENDED' })
  await operate('DOMAIN_REVOKE', revision + 2)
  expect(await find('ada', 'elm.test')).toBeUndefined()
})

test('whoever proves a domain has it until the proof has lapsed and somebody else brings one', async () => {
  await ask('pia', 'reserveDomain', { name: 'fir.test' })
  const ours = await prove('ada', 'fir.test')
  expect(ours.ownership).toBe('VERIFIED')
  const theirs = await find('pia', 'fir.test')
  names.publish(`_ririda.fir.test TXT ${theirs!.challenge}`)
  expect(await ask('pia', 'observeDomain', { domain_id: theirs!.id })).toMatchObject({ ownership: 'UNVERIFIED' })

  // While its record stands, a proof is renewed.
  passDays(31)
  names.withdraw('_ririda.fir.test')
  names.publish(`_ririda.fir.test TXT ${ours.challenge}`)
  await lookAtAll()
  expect(await find('ada', 'fir.test')).toMatchObject({ ownership: 'VERIFIED' })

  names.withdraw('_ririda.fir.test')
  passDays(31)
  await lookAtAll()
  expect(await find('ada', 'fir.test')).toMatchObject({ ownership: 'EXPIRED', state: 'ACTIVE' })
  expect(await prove('pia', 'fir.test')).toMatchObject({ ownership: 'VERIFIED' })
  expect(await find('ada', 'fir.test')).toMatchObject({ ownership: 'UNVERIFIED' })
  await expect.poll(told).toEqual(['DOMAIN_LAPSED', 'DOMAIN_LOST'])
})

test('a reservation that nobody proves ends after seven days', async () => {
  await ask('ada', 'reserveDomain', { name: 'yew.test' })
  passDays(6)
  await lookAtAll()
  expect(await find('ada', 'yew.test')).toBeDefined()
  passDays(1)
  await lookAtAll()
  expect(await find('ada', 'yew.test')).toBeUndefined()
  await expect.poll(told).toContain('DOMAIN_ENDED')
})

test('what was to be looked up about a domain is let go with it', async () => {
  const { id } = (await ask('ada', 'reserveDomain', { name: 'bay.test' })) as Domain
  await door.change({ account: '', email: '' }, async c => {
    await c.systemIn('workspace').remove('HostedDomain', id)
    await c.start(lookAtDomain, { workspace: 'workspace', id })
  })
  await expect.poll(() => findStarted('lookAtDomain'), { timeout: 30_000 }).toEqual([])
})

test('nobody has the servers of others asked without end', async () => {
  const { id } = await ask('ada', 'reserveDomain', { name: 'ash.test' })
  const answers = await Promise.all(Array.from({ length: 70 }, () => ask('ada', 'observeDomain', { domain_id: id })))
  expect(answers.at(-1)).toBe('429 TOO_MANY_ATTEMPTS')
})
