import { callable } from '#client/core/data/serverFunctions.ts'
import { asRequest } from '#client/core/requests/asRequest.ts'
import * as functions from '#common/automations/packs/functions.ts'

const server = callable(functions)
export const {
  createAutomationPack,
  importAutomationRules,
  versionAutomationPack,
  deleteAutomationPack,
  readAutomationPatterns,
} = server
export const importAutomationPack = asRequest('AUTOMATION_RULE', server.importAutomationPack, ({ pack_id }) => ({
  subject: `pack ${pack_id}`,
}))
