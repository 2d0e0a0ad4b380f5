import { z } from 'zod'
import * as functions from '#common/forms/output/functions.ts'
import { memberOrPartner, on } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { servePrinting } from '#server/forms/output/generateFormResponseOutput.ts'
import { getFormAnswers, getFormsInbox } from '#server/forms/output/getFormsInbox.ts'

export default feature(functions, f => {
  const input = {
    workspace_id: z.string(),
    form_id: z.string().optional(),
    from: z.iso.datetime().optional(),
    until: z.iso.datetime().optional(),
    cursor: z.string().max(500).optional(),
  }
  f.function('getFormsInbox', { input, access: memberOrPartner }, getFormsInbox)
  f.function('getFormAnswers', { input, access: memberOrPartner }, getFormAnswers)
  f.function(
    'generateFormResponseOutput',
    { input: { responseId: z.string() }, access: on('FormResponse', 'responseId', 'VIEW'), inSteps: true },
    servePrinting(f.settings),
  )
})
