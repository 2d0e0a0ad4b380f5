import { z } from 'zod'
import { offerAction } from '#server/assistant/shared/actions.ts'
import { startCall } from '#server/calls/calls.ts'
import { textIn } from '#server/calls/copy.ts'
import { openDirect } from '#server/chat/shared/openDirect.ts'
import { findPeople } from '#server/core/accounts/accounts.ts'
import { wrongInput } from '#server/core/errors.ts'
import type { Reading } from '#server/core/feature.ts'

async function nameOf({ caller, queries }: Reading, email: string) {
  const [person] = await findPeople(queries, [email])
  if (!person || email === caller.email) throw wrongInput('Name somebody else who has an account.')
  return person.full_name || email
}

/** Lets the assistant call somebody. Whoever has confirmed that is in the call, and their browser joins it. */
export const offerCall = () =>
  offerAction({
    type: 'start_call',
    category: 'meetings',
    description: 'Calls somebody right now. The person talks with them themselves.',
    payload: { email: z.string().trim().toLowerCase().pipe(z.email()), is_video: z.boolean().default(false) },
    describe: async ({ email, is_video }, c, language) =>
      textIn(language)(is_video ? 'Call {0} with video' : 'Call {0}', await nameOf(c, email)),
    async run({ email, is_video }, c) {
      const title = await nameOf(c, email)
      const { channel } = await openDirect(c, email)
      await c.check('ChatChannel', channel.id, 'COMMENT')
      const place = { scopeType: 'CHAT_CHANNEL', scopeId: channel.id, scopeLabel: title } as const
      const { call } = await startCall({ ...place, isVideo: is_video, invitees: [email] }, c)
      return { id: call.id, title, is_video }
    },
  })
