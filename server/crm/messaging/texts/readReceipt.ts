import { ServiceError } from '#server/core/outside/askService.ts'
import type { SmsKey, SmsProvider } from '#server/core/outside/smsProviders.ts'

/** What has become of a text. Nothing if its provider does not know it: somebody may have typed its id. */
export const readReceipt = (provider: SmsProvider, key: SmsKey, external_id: string) =>
  provider.lookUp({ key }, external_id).catch((error: unknown) => {
    if (!(error instanceof ServiceError && error.outcome === 'WRONG')) throw error
  })
