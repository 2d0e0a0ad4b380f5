import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/tasks/capture/functions.ts'

export const { parseAICapture, confirmAICapture } = callable(functions)
