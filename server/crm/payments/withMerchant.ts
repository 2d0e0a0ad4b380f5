import { ConnectionError, type ConnectionRules, withConnection } from '#server/connections/shared/connections.ts'
import type { Changing } from '#server/core/feature.ts'
import { ServiceError } from '#server/core/outside/askService.ts'
import { systemOf } from '#server/core/reach/callers.ts'
import type { Settings } from '#server/core/settings.ts'
import { findCaretakers } from '#server/crm/foundation/shared/access/findCaretakers.ts'
import { textIn } from '#server/crm/payments/copy.ts'
import { type MerchantKey, openZarinpal, type PaymentGateway } from '#server/crm/payments/openZarinpal.ts'
import { inEachLanguage } from '#server/notifications/shared/notify.ts'

export interface Stores {
  change: <Result>(work: (c: Changing) => Result | Promise<Result>) => Promise<Result>
}

/** Nothing has happened then. Of all else that the gateway does not answer, nobody knows. */
export function sayOfConnection(error: unknown): never {
  if (error instanceof ServiceError && error.outcome === 'REFUSED') throw new ConnectionError('REFUSED', error)
  if (error instanceof ServiceError && error.outcome === 'UNREACHED') throw new ConnectionError('UNAVAILABLE', error)
  throw error
}

/** Asks the gateway with an account of the workspace. If that is closed to us, whoever has entered it, and all who can enter it again, hear of it once. */
export async function withMerchant<Result>(
  { change }: Stores,
  settings: Settings,
  { id, workspace }: { id: string; workspace: string },
  work: (gateway: PaymentGateway, key: MerchantKey) => Promise<Result>,
): Promise<Result> {
  const rules: ConnectionRules<'MerchantConnection'> = {
    kind: 'MerchantConnection',
    closed: async ({ created_by, is_replaced }, _, c) => ({
      // Nobody pays at an earlier account any more: who wants to give money back from there reads at the payment that it is closed.
      to: is_replaced ? [] : await findCaretakers(c.as(systemOf(workspace)), { owner_email: created_by }),
      type: 'MERCHANT_CLOSED',
      title: inEachLanguage(language => textIn(language)('The payment gateway does not let us in any more')),
      message: inEachLanguage(language =>
        textIn(language)('Nobody can pay online until somebody enters the merchant again.'),
      ),
      url: '/CRM?section=market',
    }),
  }
  let answer: { result: Result } | undefined
  await withConnection<'MerchantConnection', MerchantKey, void>(
    { change },
    settings,
    rules,
    { id, workspace },
    async (_, key) => {
      answer = { result: await work(openZarinpal(settings), key as MerchantKey).catch(sayOfConnection) }
    },
  )
  if (!answer) throw new ConnectionError('GONE')
  return answer.result
}
