import { callable } from '#client/core/data/serverFunctions.ts'
import { asRequest } from '#client/core/requests/asRequest.ts'
import * as functions from '#common/automations/runs/functions.ts'

const server = callable(functions)
export const { listAutomationRuns } = server
export const rerunAutomation = asRequest('AUTOMATION_RUN', server.rerunAutomation, ({ run_id }) => ({
  subject: `rerun:${run_id}`,
}))
export const retryAutomationAction = asRequest(
  'AUTOMATION_RUN',
  server.retryAutomationAction,
  ({ run_id, step_path, action_index }) => ({ subject: `retry:${run_id}:${step_path}:${action_index}` }),
)
