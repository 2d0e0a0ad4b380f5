import { planProblems } from '#common/automations/process/copy.ts'
import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy(planProblems)
