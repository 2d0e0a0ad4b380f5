import type { RecordOf } from '#common/core/records.ts'
import { ConnectionError, type ConnectionRules, withConnection } from '#server/connections/shared/connections.ts'
import { findAccount } from '#server/core/accounts/accounts.ts'
import type { Changing } from '#server/core/feature.ts'
import { ServiceError } from '#server/core/outside/askService.ts'
import { openSmsProvider, type SmsKey, type SmsProvider } from '#server/core/outside/smsProviders.ts'
import type { Settings } from '#server/core/settings.ts'
import { inEachLanguage } from '#server/notifications/shared/notify.ts'
import { textIn } from '#server/usage/copy.ts'

interface Stores {
  change: <Result>(work: (c: Changing) => Result | Promise<Result>) => Promise<Result>
}

/**
 * Does something at a provider of text messages with one of the accounts of a workspace. If that does not let us in any more, its owner
 * hears of it once. Answers nothing if it has been taken away.
 */
export async function withSmsPanel<Result>(
  { change }: Stores,
  settings: Settings,
  { id, workspace }: { id: string; workspace: string },
  work: (provider: SmsProvider, key: SmsKey, panel: RecordOf<'SmsPanel'>) => Promise<Result>,
) {
  const owner = await change(async c => {
    const [panel] = await c.systemIn(workspace).list('SmsPanel', { query: { id }, limit: 1 })
    return panel && findAccount(c.queries, panel.owner_email)
  })
  const rules: ConnectionRules<'SmsPanel'> = {
    kind: 'SmsPanel',
    closed: ({ name }) => ({
      to: owner ? [owner.id] : [],
      type: 'SMS_PANEL_CLOSED',
      title: inEachLanguage(language => textIn(language)('“{0}” does not let us in any more', name)),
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
