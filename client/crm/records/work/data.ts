import { callable } from '#client/core/data/serverFunctions.ts'
import { recordResources as connected } from '#common/crm/links/functions.ts'
import * as functions from '#common/crm/records/work/functions.ts'

export const { createConnectedWork, recordResources } = callable({ ...functions, recordResources: connected })
