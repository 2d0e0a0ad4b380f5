import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/automations/trial/functions.ts'

export const { previewSampleTasks, testAutomationRule, suggestAutomationRule } = callable(functions)
