import type { Rule } from '#server/core/access.ts'
import { Answer } from '#server/core/door/answer.ts'
import { forbidden } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { findSigningKey } from '#server/core/outside/findSigningKey.ts'
import type { News } from '#server/core/outside/messageService.ts'
import { openSmsProvider, type SmsKey } from '#server/core/outside/smsProviders.ts'
import type { Settings } from '#server/core/settings.ts'
import { findReceiving, mayReceive, succeeded, takeTexts } from '#server/crm/messaging/panels/receive.ts'

/** Where Twilio tells us of texts. It calls only what is encrypted. */
export const callbackOf = ({ ADDRESS }: Settings, panel_id: string) =>
  ADDRESS.startsWith('https:') ? `${ADDRESS}/api/crm/sms/${encodeURIComponent(panel_id)}` : null

/** The path that Twilio calls when a text has come in. It signs that with a token of the account. */
export function hearTwilio(settings: Settings) {
  const heard = new WeakMap<object, { workspace: string; news: News }>()
  const signed: Rule<{ panel_id: string }> = {
    needs: 'nothing',
    /** Whatever is wrong, the answer is the same. */
    async check({ panel_id }, { origin, queries }) {
      const found = await findSigningKey(queries, settings, 'SmsPanel', panel_id)
      const access = found && { key: JSON.parse(found.key) as SmsKey, address: callbackOf(settings, panel_id) ?? '' }
      const news = access && openSmsProvider(settings, 'TWILIO').hear?.(access, origin.posted!)
      if (!news) throw forbidden()
      heard.set(origin, { workspace: found!.home, news })
    },
  }
  return {
    signed,
    take: async ({ panel_id }: { panel_id: string }, c: Changing) => {
      const { workspace, news } = heard.get(c.origin)!
      const found = await findReceiving(c, { workspace, panel_id })
      // What comes while it is off is fetched once it is on again.
      if (found && (await mayReceive(c, found))) {
        const { panel, receiving } = found
        const count = await takeTexts(c, panel, receiving.lines, news.arrivals)
        if (count) await c.systemIn(workspace).update('ReceivingSettings', receiving.id, now => succeeded(now, count))
      }
      return new Answer('<Response/>', { type: 'text/xml' })
    },
  }
}
