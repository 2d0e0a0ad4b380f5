import { callable } from '#client/core/data/serverFunctions.ts'
import { withRequestId } from '#client/core/data/withRequestId.ts'
import * as functions from '#common/templates/functions.ts'

/** Makes a task in a list from a template that somebody has saved. */
export const createFromTemplate = withRequestId(
  callable({ createFromTemplate: functions.createFromTemplate }).createFromTemplate,
)
