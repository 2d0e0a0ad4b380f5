import { callable } from '#client/core/data/serverFunctions.ts'
import {
  designProcess as design,
  listProcesses as list,
  publishProcess as publish,
} from '#common/automations/process/functions.ts'
import * as rules from '#common/automations/rules/functions.ts'

export const { deleteAutomationRule, updateAutomationRule } = callable(rules)
export const { designProcess, listProcesses, publishProcess } = callable({
  designProcess: design,
  listProcesses: list,
  publishProcess: publish,
})
