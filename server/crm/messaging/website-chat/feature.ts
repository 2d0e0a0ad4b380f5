import { z } from 'zod'
import { MOST_CHAT_LETTERS } from '#common/crm/messaging/conversations/records.ts'
import * as functions from '#common/crm/messaging/website-chat/functions.ts'
import { anyone, may } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { id } from '#server/core/inputs.ts'
import { systemOf } from '#server/core/reach/callers.ts'
import { serveChatPage } from '#server/crm/messaging/website-chat/chatPage.ts'
import {
  beginWebsiteChat,
  confirmWebsiteMessages,
  endVisit,
  grantChatFiles,
  readWebsiteChat,
  SESSION,
  watchVisit,
  writeToWebsiteChat,
} from '#server/crm/messaging/website-chat/visits.ts'
import { byLink, openPublicLink } from '#server/sharing/shared/publicLinks.ts'

const CHANNEL = '/website-chat'
/** An office writes from one address. What one visitor may send, the gateway says. */
const guests = { most: 20_000 }

const token = z
  .string()
  .regex(/^[\w-]{43}$/)
  .meta({ examples: ['a'.repeat(43)] })
const message_id = z.uuid()
const body = z.string().trim().max(MOST_CHAT_LETTERS)
const place = { workspace: id, gateway_id: id }

/** The chat that other websites show, for their visitors. Colleagues answer as on every channel. */
export default feature(functions, f => {
  f.path(
    'GET /crm/website-chat/:workspace/:gateway_id',
    { input: place, access: anyone(guests), changes: false },
    serveChatPage,
  )
  f.function('readGatewayAddress', { input: {}, access: may('crm.access') }, (_, { caller }) => ({
    address: `${f.settings.ADDRESS}/api/crm/website-chat/${encodeURIComponent(caller.workspace)}/`,
  }))

  const session = { access: byLink(SESSION, guests) }
  f.function(
    'beginWebsiteChat',
    { input: { ...place, token, message_id, body: body.min(1) }, access: anyone({ most: 600 }) },
    beginWebsiteChat,
  )
  f.function(
    'writeToWebsiteChat',
    { ...session, input: { token, message_id, body, files: z.array(z.string().max(200)).max(5).optional() } },
    writeToWebsiteChat,
  )
  f.function('readWebsiteChat', { ...session, input: { token, before: z.iso.datetime().optional() } }, readWebsiteChat)
  f.function(
    'confirmWebsiteMessages',
    { ...session, input: { token, message_ids: z.array(id).min(1).max(50) } },
    confirmWebsiteMessages,
  )
  f.function('grantChatFiles', { ...session, input: { token } }, grantChatFiles)

  f.job(watchVisit, endVisit)

  // Pages wait there for answers.
  f.message(`${CHANNEL} chat:watch`, { ...session, input: { token } }, ({ token }, connection) =>
    connection.change(async c => {
      const { options } = await openPublicLink<'CrmConversation', { contact: string }>(c, SESSION, token)
      connection.enter(options.contact)
    }),
  )
  f.follow('CrmMessage', async (changes, c) => {
    for (const { id, action, parents, workspaceId } of changes) {
      if (action !== 'created') continue
      const { asSystem } = c.as(systemOf(workspaceId))
      const [conversation] = await asSystem.list('CrmConversation', { query: { id: parents, channel: 'WEBSITE' } })
      if (conversation?.contact)
        c.say({ channel: CHANNEL, room: conversation.contact, event: 'chat:news', words: { id } })
    }
  })
})
