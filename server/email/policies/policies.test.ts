/*
 * Runs the rules of a mailbox against a test server: automatic replies, forwarding, quarantine,
 * the lessons of the spam filter, and who may read or change them. `operate` sets a rule the way a
 * person would, `arrive` hands over a mail as the mail host does, and `findStarted` shows which
 * jobs came of it. The tests share one database and run in order: forwarding set in one is still
 * there in a later one, and started jobs add up. So a test that counts either takes the number
 * before it begins or knows what earlier ones left.
 */
import { existsSync, readFileSync } from 'node:fs'
import { writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { z } from 'zod'
import { change } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import { policyId } from '#common/email/ids.ts'
import type { PolicyFields, PolicyOperation, VacationReply } from '#common/email/policies/records.ts'
import { member } from '#server/core/access.ts'
import { type Changing, feature } from '#server/core/feature.ts'
import { readSettings } from '#server/core/settings.ts'
import email from '#server/email/feature.ts'
import hosting from '#server/email/hosting/feature.ts'
import policies from '#server/email/policies/feature.ts'
import '#server/email/policies/offerToMailHost.ts'
import { applyPolicy, reviewPolicy } from '#server/email/policies/operatePolicy.ts'
import { mailboxPolicies, type MailForMailbox } from '#server/email/shared/arrivals.ts'
import { notify } from '#server/notifications/shared/notify.ts'
import { openTestDoor } from '#tests/door.ts'

/**
 * The fields of an operation lie beside its kind, so `operate` can spread whatever a test gives.
 */
interface Operation extends PolicyFields {
  kind: PolicyOperation
}
const functions = { operate: change<(input: { operation: Operation }) => object>({ cooldownMs: 0 }) }
/** As if somebody had reviewed and confirmed it. */
const operating = feature(functions, f =>
  f.function('operate', { input: { operation: z.any() }, access: member }, async ({ operation }, c) => {
    // Without a `connectionId` of its own, an operation is for the mailbox `own`. Review and
    // application happen in the same change, so nothing can come between them.
    const asked = { connectionId: 'own', ...operation }
    await applyPolicy(asked, await reviewPolicy(asked, c), c)
    return {}
  }),
)
const { call, database, door, endWaits, folder, findStarted } = await openTestDoor([
  email,
  hosting,
  policies,
  operating,
])
const ada = { account: 'ada', email: 'ada@example.com' }
const inDays = (days: number) => new Date(Date.now() + days * 86_400_000).toISOString()

/**
 * Both people may use each mailbox made here, and its address stays verified for 100 days. Tests
 * that need something narrower or older update the record afterwards.
 */
const connect = (c: Changing, id: string, address: string, provider: 'SERVER' | 'HOSTED') =>
  c.systemIn('workspace').create('MailboxConnection', {
    id,
    name: 'Ada',
    address,
    provider,
    kind: 'SHARED',
    revision: 1,
    allowedUserIds: ['ada', 'bea'],
    senderVerifiedUntil: inDays(100),
  })
const bea = { account: 'bea', email: 'bea@example.com' }
// `own` is the hosted mailbox whose rules are tested, `other` the place its mail goes on to. The
// hosted resource makes Ada the owner, while Bea only shares it, and that difference decides who
// may set rules and see the quarantine.
await door.change(ada, async c => {
  await connect(c, 'own', 'ada@linden.test', 'HOSTED')
  await connect(c, 'other', 'ada@mail.test', 'SERVER')
  await c.systemIn('workspace').create('HostedResource', {
    kind: 'MAILBOX',
    state: 'ACTIVE',
    revision: 1,
    address: 'ada@linden.test',
    domainName: 'linden.test',
    name: 'Ada',
    ownerUserId: 'ada',
    allowedUserIds: ['bea'],
    isShared: true,
    connectionId: 'own',
  })
})
// The server has written there before, as when it told of mail in quarantine.
await door.change({ account: '', email: '' }, c =>
  c.systemIn('workspace').create('MailboxPolicy', { id: policyId('own'), connectionId: 'own' }),
)

const operate = (kind: PolicyOperation, fields: PolicyFields = {}, person = 'ada') =>
  call(person, 'POST /functions/operate', { operation: { kind, ...fields } })

/**
 * Reads the record anew at each call, so that it can be polled while a job changes it.
 */
const policy = () => door.change(ada, c => c.systemIn('workspace').get('MailboxPolicy', policyId('own')))

/**
 * Each mail needs an id and a file of its own, as several arrive at the same time and some files
 * are deleted later.
 */
let lastId = 0
/** What the mail host does with a mail. */
async function arrive(more: Partial<MailForMailbox> = {}) {
  const id = `mail-${++lastId}`
  const path = join(folder, id)
  const subject = `Letter ${lastId}`
  await writeFile(path, `From: ben@mail.test\r\nSubject: ${subject}\r\n\r\nHello`)
  const mail: MailForMailbox = {
    id,
    path,
    size: 100,
    arrivedAt: new Date().toISOString(),
    recipient: 'ada@linden.test',
    sender: 'ben@mail.test',
    subject,
    checks: { spf: 'pass', dkim: 'pass', dmarc: 'pass', policy: 'none' },
    headers: { to: ['ada@linden.test'] },
    trace: '',
    workspace: 'workspace',
    connectionId: 'own',
    ...more,
  }
  // Only the first entry is asked, so the rules tested here have to stand at the front of
  // `mailboxPolicies`.
  const [policy] = mailboxPolicies
  const stores = {
    settings: readSettings({}),
    // `judge` opens changes itself when it needs the database, whereas `act` below is given one
    // that is already open.
    change: <Result>(work: (c: Changing) => Result | Promise<Result>) => door.change(ada, async c => work(c)),
  }
  // Judging comes first and outside a change; what it found is then handed to `act`, which writes
  // and starts jobs.
  const found = await policy!.judge(mail, stores)
  return stores.change(c => policy!.act(mail, found, c))
}
const vacation: VacationReply = {
  from: inDays(-1),
  until: inDays(7),
  subject: 'Away',
  text: 'Back next week.',
  contactsOnly: false,
  contactEmails: [],
}

test('whoever writes twice to somebody who is away gets one answer', async () => {
  await operate('MAILBOX_VACATION_SET', { vacation })
  // Both arrive at once and differ only in the case of the sender, so this fails if the second
  // does not wait for the first or if addresses are compared letter by letter.
  await Promise.all([arrive(), arrive({ sender: 'BEN@mail.test' })])
  await arrive({ sender: 'news@shop.test', headers: { to: ['ada@linden.test'], 'list-id': ['News'] } })
  // The match is on the whole list: one entry means neither the second mail nor the one from the
  // list was answered.
  expect(await findStarted('sendAutomaticReply')).toMatchObject([{ connectionId: 'own' }])
  const tooLong = { ...vacation, until: inDays(90) }
  expect(await operate('MAILBOX_VACATION_SET', { vacation: tooLong })).toBe('400 WRONG_VACATION')
  expect(await operate('MAILBOX_VACATION_CLEAR', {}, 'bea')).toBe('403 FORBIDDEN')
  // Cem has never had a reply, so only the cleared vacation can be why the count below stays at 1.
  await operate('MAILBOX_VACATION_CLEAR')
  await arrive({ sender: 'cem@mail.test' })
  expect(await findStarted('sendAutomaticReply')).toHaveLength(1)
})

test('whoever has got an absence note gets the one that takes its place, too', async () => {
  const count = async () => (await findStarted('sendAutomaticReply')).length
  // Replies of the earlier test are still counted, hence the difference instead of a fixed number.
  const before = await count()
  const sender = 'dia@mail.test'
  // Four mails, two replies: a changed text makes a new note, which the same sender gets once
  // more, but the second mail under each text gets nothing.
  for (const text of ['Back next week.', 'Back in May.']) {
    await operate('MAILBOX_VACATION_SET', { vacation: { ...vacation, text } })
    await arrive({ sender })
    await arrive({ sender })
  }
  expect(await count()).toBe(before + 2)
  await operate('MAILBOX_VACATION_CLEAR')
})

test('mail goes on to a verified mailbox, with or without a copy here', async () => {
  await operate('MAILBOX_FORWARD_SET', { targetConnectionId: 'other', keepCopy: true })
  expect(await arrive()).toEqual({ isTaken: false, isKept: true })
  await operate('MAILBOX_FORWARD_SET', { targetConnectionId: 'other', keepCopy: false })
  expect(await arrive()).toEqual({ isTaken: true, isKept: true })
  // The mail already carries the address of this mailbox, so it must not go on, and no other rule
  // takes it either. That leaves two of three mails forwarded.
  expect(await arrive({ headers: { 'delivered-to': ['ada@linden.test'] } })).toBeUndefined()
  expect(await findStarted('forwardMail')).toHaveLength(2)

  // It does so for as long as that mailbox is verified, also anew.
  const readEnd = async () =>
    (await call('ada', 'POST /functions/readMailboxPolicies', { connection_id: 'own' })).data.forwarding.verifiedUntil
  const verify = (senderVerifiedUntil: string) =>
    door.change(ada, c => c.systemIn('workspace').update('MailboxConnection', 'other', { senderVerifiedUntil }))
  // The end moves only when a verification that still holds is extended. From 100 to 180 days it
  // follows; a date in the past is no extension and is passed over; from there to 200 days the old
  // one had already run out. So 180 days remain.
  const [later, past] = [inDays(180), inDays(-1)]
  await verify(later)
  expect(await readEnd()).toBe(later)
  await verify(past)
  await verify(inDays(200))
  expect(await readEnd()).toBe(later)

  // As it was stored before it did so, and before mailboxes that are hosted here stayed verified.
  await database.query(readFileSync('server/core/migrations/2026-12-31-1805-verified-for-good.sql', 'utf8'))
  const ends = (await call('ada', 'GET /entities/MailboxConnection?sort=address')).map(
    ({ senderVerifiedUntil }: RecordOf<'MailboxConnection'>) => senderVerifiedUntil,
  )
  expect(ends).toEqual(['9999-12-31T00:00:00.000Z', await readEnd()])

  const toItself = { targetConnectionId: 'own', keepCopy: true }
  expect(await operate('MAILBOX_FORWARD_SET', toItself)).toBe('409 NOT_FORWARDABLE')
  const disconnect = (disconnectedAt: string | null) =>
    door.change(ada, c => c.systemIn('workspace').update('MailboxConnection', 'other', { disconnectedAt }))
  // The forwarding is still stored and its date still holds, but the target is no longer
  // connected, so the mail stays here.
  await disconnect(inDays(0))
  expect(await arrive()).toBeUndefined()

  // Once its person has heard that it is over, it begins again only when they want it.
  await endWaits('tidyMailPolicies')
  // The job runs on its own after its wait has ended, so the result is polled. The flag is what
  // keeps forwarding off after the mailbox is connected again.
  await expect.poll(async () => (await policy()).forwarding?.isEndTold).toBe(true)
  await disconnect(null)
  expect(await arrive()).toBeUndefined()
  // Where it had begun again by itself before, it goes on.
  await database.query(readFileSync('server/core/migrations/2027-01-02-0719-forwarding-that-went-on.sql', 'utf8'))
  expect(await arrive()).toEqual({ isTaken: true, isKept: true })
})

test('no mail goes on to a mailbox that only an earlier owner uses', async () => {
  const [resource] = await call('ada', 'GET /entities/HostedResource')
  const giveTo = async (ownerUserId: string) => {
    // The revision is read before each handover, since the one before may have changed it.
    const { revision } = await call('ada', `GET /entities/HostedResource/${resource.id}`)
    const chosen = { resource_id: resource.id, revision, ownerUserId }
    expect(await call('ada', 'POST /functions/chooseOwner', chosen)).toHaveProperty('data')
  }
  await door.change(bea, async c => {
    await connect(c, 'private', 'bea@mail.test', 'SERVER')
    // `connect` makes a shared mailbox for both; this turns it into one that Bea alone uses.
    await c.systemIn('workspace').update('MailboxConnection', 'private', { kind: 'PERSONAL', allowedUserIds: ['bea'] })
  })
  // Bea has to own `own` before she may set its rules; as one who only shares it she gets `403
  // FORBIDDEN`.
  await giveTo('bea')
  const forward = { targetConnectionId: 'private', keepCopy: true }
  expect(await operate('MAILBOX_FORWARD_SET', forward, 'bea')).toHaveProperty('data')
  expect(await arrive()).toEqual({ isTaken: false, isKept: true })
  // The rule outlasts the handover, but its target belongs to somebody the new owner is not, so it
  // no longer takes effect.
  await giveTo('ada')
  expect(await arrive()).toBeUndefined()
})

test('a forged mail waits until the owner of the mailbox has decided', async () => {
  const forged = { checks: { spf: 'fail', dkim: 'none', dmarc: 'fail', policy: 'reject' } } as const
  await arrive({ ...forged, from: 'boss@bank.test' })
  await arrive(forged)
  const list = async (person: string) => call(person, 'POST /functions/listQuarantine', { connection_id: 'own' })
  expect(await list('bea')).toBe('403 FORBIDDEN')
  // The newest comes first, so the names are in reverse order of arrival.
  const [second, first] = (await list('ada')).data.items
  expect(first).toMatchObject({ sender: 'boss@bank.test', restricted: false })
  // Where the mail lies on the disk of the server must not reach the browser.
  expect(JSON.stringify(first)).not.toContain(folder)

  const decide = (kind: PolicyOperation, { id, hash }: { id: string; hash: string }) =>
    operate(kind, { quarantineId: id, quarantineHash: hash })
  await decide('QUARANTINE_SPAM', second)
  // The hash belongs to the entry as it was listed. The first decision has changed that, so a
  // second one with the old hash is refused.
  expect(await decide('QUARANTINE_DISCARD', second)).toBe('409 STALE')
  await decide('QUARANTINE_RELEASE', first)
  // Marking as spam leaves a mail in quarantine, releasing takes it out. What is left is therefore
  // `second`, and it can no longer be marked as spam, only as wanted.
  const [left, ...others] = (await list('ada')).data.items
  expect(others).toEqual([])
  expect(left.actions).toMatchObject({ QUARANTINE_SPAM: 'ORIGINAL_EXISTS', QUARANTINE_HAM: 'AVAILABLE' })
  expect(await findStarted('fileArrival')).toMatchObject([{ from: 'boss@bank.test' }])

  // Once nothing waits there any more, nobody need look.
  const group = 'quarantine own'
  const news = { type: 'EMAIL_QUARANTINED', title: '', message: '', url: '/', workspace: 'workspace', group }
  await door.change(ada, c => c.start(notify, { to: ['ada'], event: 'reports', ...news }))
  // One mail still waits, so the news has to stay open until that is discarded as well.
  expect(await findStarted('settleInboxItems')).toEqual([])
  await decide('QUARANTINE_DISCARD', left)
  expect(await findStarted('settleInboxItems')).toEqual([{ account: 'ada', group }])
})

test('what waits too long is let go, and the owner hears that forwarding has ended', async () => {
  // Whatever earlier tests left waiting must survive; only the old mail may go.
  const { length } = (await call('ada', 'POST /functions/listQuarantine', { connection_id: 'own' })).data.items
  const path = join(folder, 'old')
  await writeFile(path, 'Old')
  await door.change(ada, async c => {
    const system = c.systemIn('workspace')
    const old = {
      subject: 'Old',
      sender: 'ben@mail.test',
      size: 3,
      reason: 'SPAM',
      restricted: false,
      words: '',
    } as const
    // Backdated so that it has waited too long. Letting go of it needs only the path, so `arrival`
    // holds nothing else.
    await system.create('QuarantinedMail', { connectionId: 'own', ...old, arrival: { path } }, { created: inDays(-31) })
    // Relies on the forwarding that Bea set in an earlier test; run alone, there would be none to
    // expire.
    await system.update('MailboxPolicy', policyId('own'), ({ forwarding }) => ({
      forwarding: { ...forwarding!, verifiedUntil: inDays(-1) },
    }))
  })
  await endWaits('tidyMailPolicies')
  await expect.poll(async () => (await policy()).forwarding?.isEndTold).toBe(true)
  await expect
    .poll(async () => (await call('ada', 'POST /functions/listQuarantine', { connection_id: 'own' })).data.items)
    .toHaveLength(length)
  // The record goes first and its file in a job of its own, so the file needs a poll too.
  await expect.poll(() => existsSync(path)).toBe(false)
  expect(await findStarted('notify')).toContainEqual(
    expect.objectContaining({ to: ['ada'], type: 'EMAIL_FORWARDING_ENDED' }),
  )
})

test('whoever moves a mail to the spam folder or out of it teaches the filter', async () => {
  const sorts = async () => (await call('ada', 'GET /entities/MailLesson')).map(({ sort }: { sort: string }) => sort)
  // Decisions on quarantined mail have taught lessons already.
  const before = await sorts()
  const move = (id: string, folderIds: string[], person = ada) =>
    door.change(person, c => c.systemIn('workspace').update('RetrievedMessage', id, { folderIds }))
  const letter = await door.change(ada, async c => {
    const system = c.systemIn('workspace')
    const seen = { selectable: true, connectionRevision: 1, observationRevision: 1, observedAt: inDays(0) }
    // The ids are the uses themselves, so that the moves below can be read as they stand.
    for (const specialUse of ['INBOX', 'JUNK', 'TRASH'] as const)
      await system.create('MailFolder', {
        id: specialUse,
        connectionId: 'own',
        path: specialUse,
        name: specialUse,
        specialUse,
        ...seen,
      })
    const person = { name: 'Ben', address: 'ben@mail.test' }
    const people = { from: [person], to: [], cc: [], replyTo: [] }
    return system.create('RetrievedMessage', {
      connectionId: 'own',
      size: 10,
      parsed: { ...people, subject: 'Boats', text: 'At nine', attachments: [], references: [], review: [] },
      threadId: 'boats',
      identity: 'boats',
      locations: [],
      folderIds: ['INBOX'],
      unreadIn: [],
      copyKeys: [],
    })
  })
  // Two steps, as when a mail is copied and then removed from the inbox; they must make one
  // lesson, not two.
  await move(letter.id, ['INBOX', 'JUNK'])
  await move(letter.id, ['JUNK'])
  expect(await sorts()).toHaveLength(before.length + 1)
  // Leaving the spam folder for the trash does not mean that the mail was wanted.
  await move(letter.id, ['TRASH'])
  expect(await sorts()).not.toContain('WANTED')
  await move(letter.id, ['JUNK'])
  // Another person changes the verdict. The lesson is known by its mail, so its sort changes and
  // the number stays the same.
  await move(letter.id, ['INBOX'], bea)
  expect(await sorts()).toContain('WANTED')
  expect(await sorts()).toHaveLength(before.length + 1)
})

test('whoever shares a mailbox reads neither its rules nor what waits in front of it', async () => {
  // Both kinds need a record, or the empty lists below would prove nothing.
  await operate('MAILBOX_VACATION_SET', { vacation })
  await arrive({ checks: { spf: 'fail', dkim: 'fail', dmarc: 'fail', policy: 'reject' } })
  const read = (person: string) =>
    Promise.all(['MailboxPolicy', 'QuarantinedMail'].map(kind => call(person, `GET /entities/${kind}`)))
  expect(await read('bea')).toEqual([[], []])
  // Ada owns the workspace, and might be one of those who share it.
  expect(JSON.stringify(await read('ada'))).not.toMatch(/Back next week|Letter|ben@mail/)
})
