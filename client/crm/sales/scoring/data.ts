import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/crm/sales/scoring/functions.ts'

export const { applyLeadRoute, evaluateLead, readLeadScores, saveScoringRule } = callable(functions)
