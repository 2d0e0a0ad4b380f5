import { io, type Socket } from 'socket.io-client'
import { afterAll, expect, test } from 'vitest'
import { signedIn } from '#server/core/access.ts'
import { openEverything } from '#tests/everything.ts'
import { seedPartner } from '#tests/people.ts'

// Goes through all that browsers can say over the live channels: a new message is tried out here without a word.

const { call, database, door, inputOf, make, messages, samples } = await openEverything()
await seedPartner(database)
for (const kind of samples.keys()) await make(kind)
await call('ada', 'POST /functions/setMembershipAccess', {
  workspace_id: 'workspace',
  membership_id: 'member-bea',
  access_mode: 'EMAIL_ONLY',
  expected_access_mode: 'FULL',
})
const address = await door.listen()

const lines = new Map<string, Socket>()
afterAll(() => lines.forEach(line => line.disconnect()))

function open(person: string, channel: string) {
  const line = io(address + channel, { auth: { token: person }, forceNew: true, transports: ['websocket'] })
  lines.set(`${person} ${channel}`, line)
  return line
}

/** Whether somebody is heard, or let in. */
async function say(person: string, name: string, input: unknown): Promise<boolean> {
  const [channel, event] = name.split(' ') as [string, string]
  const line = lines.get(`${person} ${channel}`) ?? open(person, channel)
  return (await line.timeout(10_000).emitWithAck(event, input)).ok
}

const isForAll = messages.filter(({ rules }) => rules.length && rules.every(rule => rule === signedIn))
const guarded = messages.filter(message => !isForAll.includes(message))

async function findOpen(person: string) {
  const found: string[] = []
  for (const each of guarded)
    for (const workspaceId of ['workspace', undefined])
      if (await say(person, each.name, { ...inputOf(each, true), workspaceId })) found.push(each.name)
  return found
}

test.for([
  ['a stranger', 'una'],
  ['a partner', 'pia'],
  ['a guest', 'gil'],
  ['who is there for e-mail only', 'bea'],
] as const)('%s hears and says nothing where they may not look', async ([, person]) => {
  expect(await findOpen(person)).toEqual([])
})

test('the owner is heard there, whatever else browsers send', async () => {
  const odd = [null, 7, [[]], { workspaceId: {} }, { workspaceId: '\0', since: [] }, 'x'.repeat(90_000)]
  for (const name of [...messages.map(({ name }) => name), '/ events:watch'])
    for (const input of odd) await say('una', name, input)
  const crowd = await Promise.all(Array.from({ length: 99 }, () => say('una', '/ events:watch', {})))
  expect(crowd).not.toContain(true)
  expect(await findOpen('ada')).toContain('/chat-typing typing:watch')
})
