import type { RecordOf } from '#common/core/records.ts'
import { ConnectionError, type ConnectionRules, withConnection } from '#server/connections/shared/connections.ts'
import type { Changing } from '#server/core/feature.ts'
import { ServiceError } from '#server/core/outside/askService.ts'
import { openSmsProvider, type SmsKey, type SmsProvider } from '#server/core/outside/smsProviders.ts'
import { systemOf } from '#server/core/reach/callers.ts'
import type { Settings } from '#server/core/settings.ts'
import { findCaretakers } from '#server/crm/foundation/shared/access/findCaretakers.ts'
import { textIn } from '#server/crm/messaging/copy.ts'
import { inEachLanguage } from '#server/notifications/shared/notify.ts'

interface Stores {
  change: <Result>(work: (c: Changing) => Result | Promise<Result>) => Promise<Result>
}

/**
 * Does something at a provider of text messages with one of the accounts of a workspace. If that does not let us in any more, its owner
 * and whoever can open it again hear of it once. Answers nothing if it has been taken away.
 */
export async function withSmsPanel<Result>(
  { change }: Stores,
  settings: Settings,
  { id, workspace }: { id: string; workspace: string },
  work: (provider: SmsProvider, key: SmsKey, panel: RecordOf<'SmsPanel'>) => Promise<Result>,
) {
  const rules: ConnectionRules<'SmsPanel'> = {
    kind: 'SmsPanel',
    closed: async (panel, _, c) => ({
      to: await findCaretakers(c.as(systemOf(workspace)), panel),
      type: 'SMS_PANEL_CLOSED',
      title: inEachLanguage(language => textIn(language)('“{0}” does not let us in any more', panel.name)),
      message: inEachLanguage(language =>
        textIn(language)('No text messages leave or come in there until somebody enters what opens it.'),
      ),
      url: '/CRM?section=panels',
    }),
  }
  return withConnection<'SmsPanel', SmsKey, Result>({ change }, settings, rules, { id, workspace }, (panel, key) =>
    work(openSmsProvider(settings, panel.provider), key as SmsKey, panel).catch((error: unknown) => {
      if (!(error instanceof ServiceError)) throw error
      if (error.outcome === 'REFUSED') throw new ConnectionError('REFUSED', error)
      if (error.outcome === 'UNREACHED') throw new ConnectionError('UNAVAILABLE', error)
      throw error
    }),
  )
}
