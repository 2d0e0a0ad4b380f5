import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/crm/configuration/functions.ts'

export const { configurePipeline, configureQueue } = callable(functions)
