import { useText } from '#client/crm/consent/copy.ts'
import type { ConsentChannel, ConsentPurpose, ConsentStatus } from '#common/crm/consent/consentStatus.ts'

/** What channels, purposes and statuses are called. */
export function useConsentWords() {
  const t = useText()
  return {
    channels: { SMS: t('SMS'), VOICE: t('Voice calls'), EMAIL: t('Email') } satisfies Record<ConsentChannel, string>,
    purposes: {
      SERVICE: t('Service replies'),
      MARKETING: t('Marketing'),
      ALL: t('All messages'),
    } satisfies Record<ConsentPurpose, string>,
    statuses: {
      OPTED_IN: t('Permitted'),
      OPTED_OUT: t('Opted out'),
      UNKNOWN: t('Not recorded'),
    } satisfies Record<ConsentStatus, string>,
  }
}
