import { callable } from '#client/core/data/serverFunctions.ts'
import { asRequest } from '#client/core/requests/asRequest.ts'
import type { TemplateItem } from '#common/templates/catalogue.ts'
import * as functions from '#common/templates/functions.ts'

const server = callable(functions)

/** Makes a task in a list from a template that somebody has saved. */
export const createFromTemplate = asRequest('TASK_FROM_TEMPLATE', server.createFromTemplate, ({ list_id }) => ({
  subject: list_id,
}))

/** Notes that a task was begun with a template. That of built-in ones nobody counts. */
export async function noteUse({ savedId }: TemplateItem) {
  try {
    if (savedId) await server.countTemplateUse({ template_id: savedId })
  } catch {} // the task is there all the same
}
