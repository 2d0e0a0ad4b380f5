import type { OutgoingChatMessage, updateDecisionPoll } from '#common/chat/functions.ts'
import { hasEqualOptions, isPollClosed } from '#common/chat/polls.ts'
import type { DecisionPoll } from '#common/chat/records.ts'
import type { InputOf } from '#common/core/functions.ts'
import { takeOpenMessage } from '#server/chat/messages/changeMessage.ts'
import { forbidden, notFound, wrongInput } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'

/** The poll that is sent with a message, if one is. */
export function newPoll({
  pollOptions: options,
  pollClosesAt: closesAt,
}: OutgoingChatMessage): DecisionPoll | undefined {
  if (!options) return
  if (hasEqualOptions(options)) throw wrongInput('Options must be different.')
  if (closesAt && Date.parse(closesAt) <= Date.now()) throw wrongInput('Choose a future time.')
  return { options, votes: {}, closesAt: closesAt ?? null, closed: false }
}

/** Votes, or takes the same vote back. Only its author closes a poll. */
export async function updatePoll({ messageId, choice, close }: InputOf<typeof updateDecisionPoll>, c: Changing) {
  const { account, email } = c.caller
  await takeOpenMessage(c, messageId)
  const message = await c.asSystem.update(
    'ChatMessage',
    messageId,
    ({ decision_poll: poll, deleted_at, sender_id }) => {
      if (deleted_at) throw notFound()
      if (!poll) throw wrongInput('There is no such answer.')
      if (close && sender_id !== email) throw forbidden()
      if (isPollClosed(poll)) throw wrongInput('This poll is closed.')
      if (close) return { decision_poll: { ...poll, closed: true } }
      if (choice === null || !poll.options[choice]) throw wrongInput('There is no such answer.')
      const { [account]: before, ...votes } = poll.votes
      return { decision_poll: { ...poll, votes: before === choice ? votes : { ...votes, [account]: choice } } }
    },
  )
  return { message }
}
