import { z } from 'zod'
import * as functions from '#common/forms/output/functions.ts'
import { memberOrPartner } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { getFormAnswers, getFormsInbox } from '#server/forms/output/getFormsInbox.ts'

export default feature(functions, f => {
  const input = { workspace_id: z.string(), form_id: z.string().optional(), cursor: z.string().max(500).optional() }
  f.function('getFormsInbox', { input, access: memberOrPartner }, getFormsInbox)
  f.function('getFormAnswers', { input, access: memberOrPartner }, getFormAnswers)
})
