import { callable } from '#client/core/data/serverFunctions.ts'
import { asRequest } from '#client/core/requests/asRequest.ts'
import * as overview from '#common/automations/overview/functions.ts'
import * as packs from '#common/automations/packs/functions.ts'
import * as rules from '#common/automations/rules/functions.ts'
import * as runs from '#common/automations/runs/functions.ts'
import * as time from '#common/automations/time/functions.ts'

export const {
  listAutomationRules,
  approveAutomationRule,
  rejectAutomationRule,
  transferAutomationOwnership,
  listAutomationAudits,
  listAutomationHistory,
  getAutomationRule,
} = callable(overview)
export const { skipNextAutomationRun, pauseAutomationUntil } = callable(time)
export const { switchAutomationRules, deleteAutomationRules, exportAutomationRules } = callable(packs)
export const { deleteAutomationRule } = callable(rules)

export const { listAutomationOffers } = callable(runs)

const once = { ...callable(packs), ...callable(runs) }
export const duplicateAutomationRules = asRequest('AUTOMATION_RULE', once.duplicateAutomationRules)
export const runAutomationNow = asRequest('AUTOMATION_RUN', once.runAutomationNow, ({ rule_id }) => ({
  subject: rule_id,
}))
