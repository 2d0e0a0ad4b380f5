import { z } from 'zod'
import * as functions from '#common/crm/messaging/templates/functions.ts'
import { isAboutRecord } from '#common/crm/messaging/templates/messageTemplateVariables.ts'
import { MESSAGE_PURPOSES } from '#common/crm/messaging/templates/records.ts'
import { feature } from '#server/core/feature.ts'
import { definition } from '#server/crm/configuration/shared/definition.ts'
import { sendsCampaigns } from '#server/crm/foundation/shared/access/sendsCampaigns.ts'
import { checkVariables } from '#server/crm/messaging/templates/checkVariables.ts'

/** What colleagues write again and again to customers. */
export default feature(functions, f => {
  const fields = {
    purpose: z.enum(MESSAGE_PURPOSES),
    locale: z.string().trim().min(1).max(35),
    body: z.string().trim().min(1).max(10_000),
  }
  const common = { versions: true as const, hasCurrent: true as const, most: 500, search: ['name' as const] }
  const messages = definition(f, 'CrmMessageTemplate', { fields, ...common })
  const isAboutNothing = (text: string) => !isAboutRecord(text)
  const ofCampaigns = 'An email of a campaign is about no record, and so it has no title of one.'
  const emails = definition(f, 'CrmEmailTemplate', {
    fields: {
      ...fields,
      body: fields.body.refine(isAboutNothing, ofCampaigns),
      subject: z
        .string()
        .trim()
        .min(1)
        .max(998)
        .regex(/^[^\r\n]*$/, 'A subject is one line.')
        .refine(isAboutNothing, ofCampaigns),
    },
    ...common,
  })
  /** Nobody drafts a template: what is saved can be used. */
  const published = <Input extends { subject?: string; body?: string }>(input: Input) => {
    checkVariables(input.subject, input.body)
    return { ...input, publish: true }
  }
  f.function('saveMessageTemplate', { ...messages.saving, access: sendsCampaigns }, (input, c) =>
    messages.save(published(input), c),
  )
  f.function('saveEmailTemplate', { ...emails.saving, access: sendsCampaigns }, (input, c) =>
    emails.save(published(input), c),
  )
})
