import { callable } from '#client/core/data/serverFunctions.ts'
import { createAutomationRule as create, updateAutomationRule as update } from '#common/automations/rules/functions.ts'
import { listAutomationOffers as offers } from '#common/automations/runs/functions.ts'

export const { createAutomationRule, updateAutomationRule, listAutomationOffers } = callable({
  createAutomationRule: create,
  updateAutomationRule: update,
  listAutomationOffers: offers,
})
