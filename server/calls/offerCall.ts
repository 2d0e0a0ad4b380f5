import { z } from 'zod'
import { offerAction } from '#server/assistant/shared/actions.ts'
import { readNames } from '#server/assistant/shared/readNames.ts'
import { startCall } from '#server/calls/calls.ts'
import { textIn } from '#server/calls/copy.ts'
import { openDirect } from '#server/chat/shared/openDirect.ts'
import { wrongInput } from '#server/core/errors.ts'
import { email } from '#server/core/inputs.ts'

/** Lets the assistant call somebody. Whoever has confirmed that is in the call, and their browser joins it. */
export const offerCall = () =>
  offerAction({
    type: 'start_call',
    category: 'meetings',
    description: 'Calls somebody right now. The person talks with them themselves.',
    payload: { email, is_video: z.boolean().default(false) },
    async describe({ email, is_video }, c, language) {
      if (email === c.caller.email) throw wrongInput('Name somebody else.')
      return textIn(language)(is_video ? 'Call {0} with video' : 'Call {0}', await readNames(c, [email]))
    },
    async run({ email, is_video }, c) {
      const title = await readNames(c, [email])
      const { channel } = await openDirect(c, email)
      await c.check('ChatChannel', channel.id, 'COMMENT')
      const place = { scopeType: 'CHAT_CHANNEL', scopeId: channel.id, scopeLabel: title } as const
      const { call } = await startCall({ ...place, isVideo: is_video, invitees: [email] }, c)
      return { id: call.id, title, is_video }
    },
  })
