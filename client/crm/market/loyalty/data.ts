/*
 * Wraps the shared loyalty functions with `callable`, for the dialogs to send.
 */
import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/crm/market/loyalty/functions.ts'

export const { readLoyalty, saveLoyaltyPolicy, redeemPoints, settleReward, noteReferral } = callable(functions)
