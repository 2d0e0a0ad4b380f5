import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/clips/functions.ts'

export const { addClip, saveRecordedClip } = callable(functions)
