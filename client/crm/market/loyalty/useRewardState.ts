/*
 * Hands out a function that turns a reward's stored state into the reader's word for it: FULFILLED
 * reads 'Delivered'.
 */
import { useText } from '#client/crm/market/copy.ts'
import type { RewardState } from '#common/crm/market/loyalty/records.ts'

/** Says how a reward stands. */
export function useRewardState() {
  const t = useText()
  const words = { RESERVED: t('Reserved'), FULFILLED: t('Delivered'), CANCELLED: t('Cancelled') }
  return (state: RewardState) => words[state]
}
