import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/crm/sales/playbooks/functions.ts'

export const { configureStagePlaybook, readStageEntry, enterStage } = callable(functions)
