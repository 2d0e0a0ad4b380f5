import '#server/crm/offers/referrals/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const referralsClosed = refusal(403, 'CRM_REFERRALS_CLOSED', 'Nobody takes referrals from here at the moment.')
export const enoughReferrals = refusal(429, 'CRM_REFERRALS_FULL', 'You have proposed enough people for today.')
