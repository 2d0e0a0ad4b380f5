import { z } from 'zod'
import * as functions from '#common/crm/messaging/templates/functions.ts'
import { MESSAGE_PURPOSES } from '#common/crm/messaging/templates/records.ts'
import { feature } from '#server/core/feature.ts'
import { definition } from '#server/crm/configuration/shared/definition.ts'

/** What colleagues write again and again to customers. */
export default feature(functions, f => {
  const templates = definition(f, 'CrmMessageTemplate', {
    fields: {
      purpose: z.enum(MESSAGE_PURPOSES),
      locale: z.string().trim().min(1).max(35),
      body: z.string().trim().min(1).max(10_000),
    },
    versions: true,
    hasCurrent: true,
    most: 500,
    search: ['name'],
  })
  // Nobody drafts a template: what is saved can be used.
  f.function('saveMessageTemplate', templates.saving, (input, c) => templates.save({ ...input, publish: true }, c))
})
