/*
 * Gives each loyalty dialog an opener, typed by what the caller has to hand over. The dialogs are
 * named in dynamic imports, so their code is loaded apart from the modules that import these
 * openers.
 */
import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import type { RecordOf } from '#common/core/records.ts'
import type { CustomerLoyalty } from '#common/crm/market/loyalty/functions.ts'

export const openLoyaltyPolicy = createCrmDialog<{ policy?: RecordOf<'CrmLoyaltyPolicy'> }>(
  () => import('#client/crm/market/loyalty/LoyaltyPolicyDialog.tsx'),
)
export const openRedemption = createCrmDialog<{ customer_id: string; loyalty: CustomerLoyalty }>(
  () => import('#client/crm/market/loyalty/RedeemDialog.tsx'),
)
/** Says that a reward was delivered, or is not any more. */
export const openRewardState = createCrmDialog<{ reward: RecordOf<'CrmReward'>; state: 'FULFILLED' | 'CANCELLED' }>(
  () => import('#client/crm/market/loyalty/RewardStateDialog.tsx'),
)
/**
 * Needs no type argument, since the dialog asks for the lead itself and takes only `onClose`.
 */
export const openReferral = createCrmDialog(() => import('#client/crm/market/loyalty/ReferralDialog.tsx'))
