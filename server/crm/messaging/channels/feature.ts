import { z } from 'zod'
import * as functions from '#common/crm/messaging/channels/functions.ts'
import { WEBSITE_GATEWAY_LIMITS } from '#common/crm/messaging/channels/gatewayLimits.ts'
import { readOrigin } from '#common/crm/messaging/channels/readOrigin.ts'
import { CHANNEL_KINDS } from '#common/crm/messaging/channels/records.ts'
import { connectionState } from '#server/connections/shared/connections.ts'
import { on } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { email, id } from '#server/core/inputs.ts'
import { definition } from '#server/crm/configuration/shared/definition.ts'
import { fetchMessageFile } from '#server/crm/messaging/channels/fetchFile.ts'
import { hearService } from '#server/crm/messaging/channels/hearService.ts'
import { hideOldChats, hideOldOf } from '#server/crm/messaging/channels/hideOldChats.ts'
import { receiveFromBots, renewBot } from '#server/crm/messaging/channels/receiveFromBots.ts'
import { checkChannel, MOST_CHANNELS, saveChannel } from '#server/crm/messaging/channels/saveChannel.ts'
import { sendByChannel } from '#server/crm/messaging/channels/sendByChannel.ts'
import { keepPeople } from '#server/crm/messaging/conversations/inboxes.ts'
import { offerSender } from '#server/crm/messaging/shared/senders.ts'

const text = z.string().trim().max(200)
const limits = Object.fromEntries(
  Object.entries(WEBSITE_GATEWAY_LIMITS).map(([name, { least, most }]) => [name, z.int().min(least).max(most)]),
) as Record<keyof typeof WEBSITE_GATEWAY_LIMITS, z.ZodInt>

/** Such as https://shop.example.com: nothing else can be told to browsers as the one website that may show the chat. */
const origin = z
  .string()
  .transform(readOrigin)
  .pipe(z.string('Enter the address of the website, such as https://shop.example.com.'))
  .meta({ examples: ['https://shop.example.com'] })

const common = {
  queue_id: id,
  owner_email: email,
  team_id: id.nullable(),
  locale: z.enum(['auto', 'en', 'fa', 'tr']),
  enabled: z.boolean(),
}
const visibility_days = z.int().min(1).max(365)
const account = {
  channel: z.enum(CHANNEL_KINDS),
  account_id: z
    .string()
    .trim()
    .regex(/^\d{1,40}$/, 'An account has a number as its id.')
    .meta({ examples: ['4711'] }),
  options: z.object({
    wabaId: text.optional(),
    apiVersion: z
      .string()
      .regex(/^v\d{1,3}\.\d{1,2}$/, 'A version looks like v23.0.')
      .meta({ examples: ['v23.0'] })
      .optional(),
    businessId: text.optional(),
    businessDelivery: z.boolean().optional(),
  }),
}
const site = { origin, outward_label: z.string().trim().min(1).max(120), limits: z.object(limits) }

/** Where customers write to a workspace, beside its mailboxes and their own page. */
export default feature(functions, f => {
  const { settings } = f
  const channels = definition(f, 'CrmChannel', {
    fields: {
      ...connectionState,
      ...common,
      visibility_days,
      channel: z.enum([...CHANNEL_KINDS, 'WEBSITE']),
      account_id: account.account_id.optional(),
      options: account.options.optional(),
      is_taken: z.literal(true).nullish(),
      is_heard: z.literal(true).nullish(),
      origin: origin.optional(),
      outward_label: site.outward_label.optional(),
      limits: site.limits.optional(),
    },
    most: MOST_CHANNELS * (CHANNEL_KINDS.length + 1),
    check: checkChannel,
    index: ['channel'],
  })
  f.record('CrmChannelTurn', {
    fields: { channel_id: id, holder: id, until: z.iso.datetime() },
    parent: { CrmChannel: 'channel_id' },
    read: 'SYSTEM',
    write: 'SYSTEM',
    isUnwatched: true,
    skipsTrash: true,
  })
  const { access, once, input } = channels.saving
  const { id: own, revision, name, key, archived } = input
  const head = { id: own, revision, name, key, archived }
  const credentials = z.object({
    token: z.string().trim().max(2000).optional(),
    appSecret: z.string().trim().max(500).optional(),
    verifyToken: z.string().trim().max(500).optional(),
    apiKey: z.string().trim().max(2000).optional(),
  })
  f.function(
    'saveChannel',
    {
      input: { ...head, ...common, ...account, visibility_days, credentials: credentials.optional() },
      access,
      once,
      inSteps: true,
    },
    async (typed, c) => {
      const saved = await saveChannel(typed, c, settings, async (given, inner) => {
        const connection = await channels.save(given, inner)
        await keepPeople(inner, connection)
        return connection
      })
      renewBot(saved.id)
      return saved
    },
  )
  f.function('saveGateway', { input: { ...head, ...common, ...site }, access, once }, async (typed, c) => {
    const visibility_days = typed.limits.retentionDays
    const saved = await channels.save({ ...typed, channel: 'WEBSITE', visibility_days }, c)
    await keepPeople(c, saved)
    return saved
  })
  f.function(
    'fetchMessageFile',
    { input: { message_id: id, file_id: id }, access: on('CrmMessage', 'message_id', 'VIEW'), inSteps: true },
    (asked, c) => fetchMessageFile(asked, c, settings),
  )

  f.job(hideOldChats, (_, { forEachRecord }) => forEachRecord('CrmChannel', {}, hideOldOf))
  for (const kind of CHANNEL_KINDS) offerSender(kind, sendByChannel(settings))
  f.beside(receiveFromBots(settings))
  const { signed, knowsWord, greet, take } = hearService(settings)
  const place = { workspace: id, channel_id: id }
  f.path(
    'POST /crm/channels/:workspace/:channel_id',
    { input: place, access: signed, changes: true, raw: true, mostMegabytes: 4 },
    take,
  )
  const greeting = {
    ...place,
    'hub.mode': z.literal('subscribe'),
    'hub.verify_token': z.string().max(500),
    'hub.challenge': z.string().regex(/^[\w-]{1,200}$/),
  }
  f.path('GET /crm/channels/:workspace/:channel_id', { input: greeting, access: knowsWord, changes: false }, greet)
})
