import { expect, test } from 'vitest'
import { z } from 'zod'
import type { Kind } from '#common/core/records.ts'
import { defaultTerms } from '#common/interactions/terms.ts'
import { updateAccount } from '#server/core/accounts/accounts.ts'
import type { Writes } from '#server/core/feature.ts'
import { named } from '#tests/door.ts'
import { openEverything } from '#tests/everything.ts'
import { seedCrowd, seedPerson } from '#tests/people.ts'

// Writes a colleague into every field that names people, of all kinds of records, and looks what they read of these once they are
// colleagues no more. A new field that lets somebody in for good fails here, unless that is meant.

const { call, database, door, endWaits, kinds, make, samples } = await openEverything()
for (const kind of samples.keys()) await make(kind)
await seedCrowd(database, 2, { name: 'tom' })
await updateAccount(database, 'tom-0', { email_verified: true })

const namesPeople =
  /email|user_?id|account_?id|member|reader|people|person|owner|recipient|approver|reviewer|assignee|author|participant|viewer|_by$|_to$/i

const inside = <Result>(work: (c: Writes) => Promise<Result>) =>
  door.change({ account: 'ada', email: 'ada@example.com' }, c => work(c.systemIn('workspace')))

/**
 * One record for each such field, as `Task.followers`. Where that is possible it is private, so that nothing else opens it. Another one lies in
 * the trash until `restore`.
 */
async function writeInto(name: string) {
  const written: { kind: Kind; field: string; id: string }[] = []
  const items: string[] = []
  for (const [kind, { fields }] of samples) {
    if (['Workspace', 'WorkspaceMembership'].includes(kind)) continue // by these they are colleagues
    const sample = JSON.parse(JSON.stringify(await make(kind)).replaceAll('bea@', 'ada@'))
    const parentOf = (record: object) => String(kinds.get(kind).claimOf(record as never).parent)
    for (const [field, schema] of Object.entries(fields)) {
      const values = [`${name}@example.com`, name].flatMap(each => [each, [each]])
      const ways = /email|_by$/.test(field) ? values : values.toReversed() // an account rather than an address
      const value = namesPeople.test(field) && ways.find(each => z.safeParse(schema as z.ZodType, each).success)
      const isThrown = !kinds.get(kind).skipsTrash && kind !== 'Meeting' // whose organizer deletes it otherwise
      const id = `${kind}-${field}-${name}`
      const closed = {
        ...('is_private' in fields && { is_private: true }),
        ...('source_workspace_id' in fields && { source_workspace_id: 'workspace' }),
      }
      const record = { ...sample, ...closed, id }
      if (!value || parentOf(record) !== parentOf({ ...record, [field]: value })) continue
      for (const each of isThrown ? [id, `${id}-thrown`] : [id]) {
        const named = { ...record, id: each, client_request_id: each, [field]: value }
        await inside(c => c.create(kind as never, named as never))
        written.push({ kind: kind as Kind, field: `${kind}.${field}`, id: each })
      }
      if (!isThrown) continue
      await inside(c => c.remove(kind as Kind, `${id}-thrown`))
      items.push(
        ...(await inside(c => c.list('TrashItem', { query: { original_id: `${id}-thrown` } }))).map(item => item.id),
      )
    }
  }
  await endWaits()
  const read = async (reader = name, workspace = 'workspace') => {
    const open: string[] = []
    for (const { kind, field, id } of written) {
      const headers = { 'x-workspace-id': workspace }
      if (typeof (await call(reader, `GET /entities/${kind}/${id}`, undefined, headers)) !== 'string') open.push(field)
    }
    return open
  }
  /** Of those that they find in the trash. */
  const readTrash = async () => {
    const found: { original_id: string }[] = await call(name, 'GET /entities/TrashItem?limit=1000')
    return written.flatMap(({ field, id }) => (found.some(item => item.original_id === id) ? field : []))
  }
  const restore = async () => {
    for (const item of items) await inside(c => c.restore(item))
    await endWaits()
  }
  return { read, readTrash, restore }
}

const manage = async (name: string, action: object) => {
  const membership = { workspace_id: 'workspace', membership_id: `member-${name}` }
  expect(await call('ada', 'POST /functions/manageMembership', { ...membership, ...action })).toHaveProperty('data')
  await endWaits()
}

/** What they have done themselves, what is theirs to do, and what was meant for them alone. */
const theirs = [
  'AttendanceRecord.employee_email',
  // What they have heard.
  ...['CallMessage', 'CallRecording', 'CallTranscript', 'MeetingAgentRun'].map(kind => `${kind}.member_emails`),
  'CallSession.member_emails', // between two people
  'CallSession.reader_emails', // in which they were
  'FormalNotice.member_emails',
  'Meeting.organizer_email',
  'RemoteSession.host_email',
  'RemoteSession.viewer_email',
  'SupportFiles.reader_email',
  'Task.assignee_emails',
]
/** The same for what only members have. */
const theirsAsMember = [
  'CrmCommissionRule.credited_email',
  'CrmReportFile.recipient_email',
  // What they have filled in, approved and handed on.
  ...['assigned_by_email', 'assignee_email', 'assignee_name'].map(field => `FormAssignment.${field}`),
  'FormApproval.reviewer_email',
  'FormResponseRevision.actor_email',
  'MailboxConnection.allowedUserIds', // their own one
]

/** What is shared with somebody by name is there for guests too, and they know who is in a team with them. */
const kindsWithMembers =
  'Space Folder List View Task Doc Canvas DocumentLibrary DocumentFolder DocumentEntry ChatChannel Team CallSession Meeting'
const shared = kindsWithMembers.split(' ').map(kind => `${kind}.member_emails`)
const recipients = ['allowed_user_emails', 'shared_with_emails', 'guest_emails'].map(field => `Task.${field}`)

const others = (open: string[], meant: string[]) => open.filter(field => !meant.includes(field))

test('whoever becomes a guest reads what is theirs or shared with them by name, and nothing else that names them', async () => {
  const { read, restore } = await writeInto('bea')
  await manage('bea', { action: 'change_role', role_id: 'workspace-guest' })
  await restore()
  const open = await read()
  expect(open).toEqual(expect.arrayContaining([...theirs, ...recipients]))
  expect(others(open, [...theirs, ...shared, ...recipients])).toEqual([])
}, 180_000)

test('whoever was removed and is invited again reads what is theirs, and nothing else that has named them', async () => {
  const { read, readTrash, restore } = await writeInto('tom-0')
  await manage('tom-0', { action: 'remove' })
  expect(await read()).toEqual([])
  const { token } = await call('ada', 'POST /workspaces/workspace/invites', { role_id: 'workspace-guest' })
  expect(await call('tom-0', `POST /workspace-invites/${token}/accept`)).toHaveProperty('workspace')
  await endWaits()
  expect(await readTrash()).toEqual([])
  await restore()
  const open = await read()
  expect(open).toEqual(expect.arrayContaining(theirs))
  expect(others(open, theirs)).toEqual([])

  // As a member who uses the CRM they find what others find there, and what they own.
  for (const name of ['tom-0', 'tom-1']) {
    await manage(name, { action: 'change_role', role_id: 'workspace-user' })
    const rights = {
      workspace_id: 'workspace',
      membership_id: `member-${name}`,
      permissions: ['crm.access', 'crm.campaigns'],
    }
    expect(await call('ada', 'POST /functions/updateMembershipPermissions', rights)).toHaveProperty('data')
  }
  const usual = await read('tom-1')
  const again = (await read()).filter(field => !usual.includes(field) && !field.endsWith('.owner_email'))
  expect(again).toEqual(expect.arrayContaining(theirsAsMember))
  expect(others(again, [...theirs, ...theirsAsMember])).toEqual([])
}, 180_000)

test('whoever works with a partner no more reads what is theirs, and nothing else that has named them', async () => {
  const { id: branch } = await call('una', 'POST /workspaces', { name: 'Branch' })
  const there = { 'x-workspace-id': branch }
  for (const name of ['ivo', 'ida']) {
    await seedPerson(database, name)
    const { token } = await call('una', `POST /workspaces/${branch}/invites`, {}, there)
    expect(await call(name, `POST /workspace-invites/${token}/accept`, {}, there)).toHaveProperty('workspace')
  }
  const run = async (person: string, workspace_id: string, name: string, input: object) => {
    const headers = { 'x-workspace-id': workspace_id, ...named(name) }
    const answer = await call(person, `POST /functions/${name}`, { workspace_id, ...input }, headers)
    expect(answer).toHaveProperty('data')
    return answer.data
  }
  const admins = (...names: string[]) => names.map(name => ({ email: `${name}@example.com`, role: 'ADMIN' }))
  const { id } = await run('ada', 'workspace', 'createInteraction', {
    sender_workspace_id: 'workspace',
    receiver_workspace_id: branch,
    name: 'Both',
    terms: defaultTerms('workspace'),
    participants: admins('ada'),
  })
  const accepted = { id, expected_revision: 1, participants: admins('una', 'ivo', 'ida') }
  const { current_revision: expected_revision } = await run('una', branch, 'acceptInteraction', accepted)
  const ways = {
    ivo: ['replaceParticipants', { id, expected_revision, participants: admins('una', 'ida') }],
    ida: ['terminateInteraction', { id }],
  } as const
  for (const [name, [way, input]] of Object.entries(ways)) {
    const { read, restore } = await writeInto(name)
    expect(await read()).toContain('Task.assignee_emails')
    await run('una', branch, way, input)
    await endWaits()
    await restore()
    expect(await read()).toEqual([])
    expect(others(await read(name, branch), theirs)).toEqual([])
  }
}, 180_000)
