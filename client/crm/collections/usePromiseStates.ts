import { useText } from '#client/crm/collections/copy.ts'
import type { PromiseState } from '#common/crm/collections/records.ts'

/** What has become of a promise. */
export function usePromiseStates(): Record<PromiseState, string> {
  const t = useText()
  return { OPEN: t('Open'), KEPT: t('Kept, reviewed'), BROKEN: t('Broken'), CANCELLED: t('Cancelled') }
}
