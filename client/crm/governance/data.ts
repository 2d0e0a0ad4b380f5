import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/crm/governance/functions.ts'

export const { saveFieldPolicy, saveGrowthDraft, simulateGrowthDraft, publishGrowthDraft } = callable(functions)
