import { useText } from '#client/crm/messaging/campaigns/copy.ts'
import type { PauseReason } from '#common/crm/messaging/campaigns/records.ts'

/** Why a run has paused. */
export function usePauseWords() {
  const t = useText()
  const words: Record<PauseReason, string> = {
    PERSON: t('somebody wanted that'),
    NOT_SUBMITTED: t('somebody noticed that not all messages were sent'),
    CEILING: t('the ceiling is full'),
    CREDIT: t('the account has no credit left, or has reached its limit'),
    CONNECTION: t('the account refuses to send'),
    CONNECTION_CHANGED: t('the account no longer sends or receives on this line'),
    RIGHTS: t('whoever launched it may not send any more'),
    STOOD_STILL: t('nothing could be sent for an hour'),
    UNREACHED: t('the provider could not be reached'),
    FAILED: t('sending it has failed several times'),
  }
  return (reason: PauseReason | null | undefined) => words[reason ?? 'PERSON']
}
