/*
 * Gives the codes of scopes and states their words in the reader's language, so that a grant can
 * be labelled by plain lookup.
 */
import { useText } from '#client/crm/messaging/panel-support/copy.ts'
import type { PanelSupportScope, PanelSupportState } from '#common/crm/messaging/panel-support/records.ts'

/** How people call what is kept of panel support in codes. */
export function useSupportWords() {
  const t = useText()
  const scopes: Record<PanelSupportScope, string> = { READ_LINES: t('Sender lines'), READ_BALANCE: t('Balance') }
  // EXPIRED is added to the stored states because a grant can run out without being written to.
  // Being a full Record, this fails the type check when a new state has no word.
  const states: Record<PanelSupportState | 'EXPIRED', string> = {
    PENDING: t('Waiting for the customer'),
    ACTIVE: t('Active'),
    DECLINED: t('Declined'),
    REVOKED: t('Withdrawn'),
    EXPIRED: t('Expired'),
  }
  return { scopes, states }
}
