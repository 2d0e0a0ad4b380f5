import type { RecordOf } from '#common/core/records.ts'
import { textIn } from '#server/chat/copy.ts'
import { takeBackRequests } from '#server/chat/messages/assignMessage.ts'
import { findReaders } from '#server/chat/shared/findReaders.ts'
import { messageAddress } from '#server/chat/shared/messageAddress.ts'
import { findPeople } from '#server/core/accounts/accounts.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import type { Changing, Registry } from '#server/core/feature.ts'
import { job } from '#server/core/jobs/jobs.ts'
import { systemOf } from '#server/core/reach/callers.ts'
import { followLosses } from '#server/core/reach/followLosses.ts'
import { inEachLanguage, notify } from '#server/notifications/shared/notify.ts'

const returnAssigned = job<{ workspace: string; people?: string[] }>('returnAssignedMessages')

const findAssigned = (c: Changing, people: string[] | undefined, limit: number) =>
  c.asSystem.list('ChatMessage', {
    query: { assigned_status: 'open', ...(people && { assigned_to: people }) },
    limit,
  })

/** Nobody sees to a message any more, and whoever had asked hears of that, if they still read it. */
async function giveBack(c: Changing, message: RecordOf<'ChatMessage'>, readers: { id: string; email: string }[]) {
  await takeBackRequests(c, [message])
  await c.asSystem.update('ChatMessage', message.id, {
    assigned_to: null,
    assigned_by: null,
    assigned_status: null,
    assigned_excerpt: null,
  })
  const { assigned_to, assigned_by, sender_id } = message
  const asker = readers.find(({ email }) => email === (assigned_by ?? sender_id))
  if (!asker) return
  const [person] = await findPeople(c.queries, [assigned_to!])
  await c.start(notify, {
    to: [asker.id],
    event: 'assignments',
    type: 'MESSAGE_ASSIGNMENT_RETURNED',
    title: inEachLanguage(language =>
      textIn(language)('{0} can no longer see to a message', person?.full_name || assigned_to!),
    ),
    message: inEachLanguage(language => textIn(language)('Assign it to somebody else.')),
    url: messageAddress(message),
    workspace: c.caller.workspace,
  })
}

/** Messages that wait for somebody wait for nobody once the conversation is closed to them. */
export function serveReturning(f: Pick<Registry<Record<never, never>>, 'job' | 'follow'>) {
  followLosses(f, ['ChatChannel'], async ({ people }, c) => {
    if ((await findAssigned(c, people, 1)).length)
      await c.start(returnAssigned, { workspace: c.caller.workspace, people })
  })
  f.job(returnAssigned, ({ workspace, people }, { change }) =>
    change(async system => {
      const c = system.as(systemOf(workspace))
      // What closes a conversation may start several of these at once.
      await waitForTurn(c.queries, `assigned messages of ${workspace}`)
      const known = new Map<string, ReturnType<typeof findReaders>>()
      for (const message of await findAssigned(c, people, 100_000)) {
        const { channel_id: id, assigned_to } = message
        const readers =
          known.get(id) ?? c.asSystem.get('ChatChannel', id).then(channel => findReaders(c, c.asSystem, channel))
        known.set(id, readers)
        if (!(await readers).some(({ email }) => email === assigned_to)) await giveBack(c, message, await readers)
      }
    }),
  )
}
