/*
 * Turns a purpose into its translated label; whatever is not 'SERVICE' reads as marketing.
 */
import { useText } from '#client/crm/messaging/templates/copy.ts'
import type { MessageTemplatePurpose } from '#common/crm/messaging/templates/records.ts'

export function usePurposeLabel() {
  const t = useText()
  return (purpose: MessageTemplatePurpose) => (purpose === 'SERVICE' ? t('Service') : t('Marketing'))
}
