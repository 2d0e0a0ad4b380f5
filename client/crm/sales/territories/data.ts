import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/crm/sales/territories/functions.ts'

export const { assignCustomer, saveLifecycleStage, saveTerritory } = callable(functions)
