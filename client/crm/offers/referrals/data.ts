import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/crm/offers/referrals/functions.ts'

export const { proposeReferral, readPortalReferrals } = callable(functions)
