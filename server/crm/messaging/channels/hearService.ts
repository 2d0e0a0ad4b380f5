import type { RecordOf } from '#common/core/records.ts'
import type { ChannelCredentials } from '#common/crm/messaging/channels/functions.ts'
import type { Rule } from '#server/core/access.ts'
import { createRateLimit } from '#server/core/accounts/createRateLimit.ts'
import { Answer } from '#server/core/door/answer.ts'
import { forbidden } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { isSameSecret } from '#server/core/isSameSecret.ts'
import type { News } from '#server/core/outside/messageService.ts'
import { readSecret } from '#server/core/outside/secrets.ts'
import { isSuspended } from '#server/core/reach/suspension.ts'
import type { Settings } from '#server/core/settings.ts'
import { openChannel } from '#server/crm/messaging/channels/openChannel.ts'
import { takeNews } from '#server/crm/messaging/channels/takeNews.ts'

interface Place {
  workspace: string
  channel_id: string
}
interface Greeting extends Place {
  'hub.mode': string
  'hub.verify_token': string
  'hub.challenge': string
}

/** Paths that a service calls when something has come in. It shows by a secret of the account that it is the one. */
export function hearService(settings: Settings) {
  const countStrangers = createRateLimit({ most: 300 })
  const heard = new WeakMap<object, { connection: RecordOf<'CrmChannel'>; news: News }>()

  async function find(c: Reading, { workspace, channel_id }: Place) {
    const [connection] = await c.systemIn(workspace).list('CrmChannel', { query: { id: channel_id }, limit: 1 })
    const isOpen = connection && connection.channel !== 'WEBSITE' && !(await isSuspended(c.queries, workspace))
    const secret = isOpen && (await readSecret(c.queries, settings, channel_id))
    return secret ? { connection, key: JSON.parse(secret) as ChannelCredentials } : refuse(c)
  }
  /** Whatever is wrong, the answer is the same. */
  function refuse(c: Reading): never {
    countStrangers(c.origin.address)
    throw forbidden()
  }

  const signed: Rule<Place> = {
    needs: 'nothing',
    admit: (place, c) => find(c, place),
    async check(place, c) {
      const { connection, key } = await find(c, place)
      const { channel, account_id = '', options = {} } = connection
      const news =
        channel !== 'WEBSITE' && openChannel(settings, channel).hear?.({ account_id, options, key }, c.origin.posted!)
      if (!news) refuse(c)
      heard.set(c.origin, { connection, news })
    },
  }
  const knowsWord: Rule<Greeting> = {
    needs: 'nothing',
    async check(greeting, c) {
      const { key } = await find(c, greeting)
      if (!key.verifyToken || !isSameSecret(greeting['hub.verify_token'], key.verifyToken)) refuse(c)
    },
  }
  return {
    signed,
    knowsWord,
    /** It asks once whether this address is ours. */
    greet: (greeting: Greeting) => new Answer(greeting['hub.challenge'], { type: 'text/plain' }),
    take: async (_: Place, c: Changing) => {
      const { connection, news } = heard.get(c.origin)!
      if (!connection.is_heard)
        await c.systemIn(connection.workspace_id ?? '').update('CrmChannel', connection.id, { is_heard: true })
      if (connection.enabled && !connection.archived) await takeNews(c, connection, news)
      return {}
    },
  }
}
