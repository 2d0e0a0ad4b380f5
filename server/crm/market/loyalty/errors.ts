import '#server/crm/market/loyalty/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const tooFewPoints = refusal(409, 'CRM_TOO_FEW_POINTS', 'There are only {0} points left.')
export const noProgram = refusal(409, 'CRM_NO_LOYALTY', 'There is no loyalty program at the moment.')
export const rewardSettled = refusal(409, 'CRM_REWARD_SETTLED', 'This reward was settled already.')
export const leadReferred = refusal(409, 'CRM_LEAD_REFERRED', 'Somebody else has referred this lead already.')
export const ownReferral = refusal(400, 'CRM_OWN_REFERRAL', 'Nobody refers themselves.')
