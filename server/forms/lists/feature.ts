import { z } from 'zod'
import * as functions from '#common/forms/lists/functions.ts'
import { memberOrPartner, on } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { openRequests } from '#server/forms/definitions/endRequests.ts'
import { getFormsOverview } from '#server/forms/lists/getFormsOverview.ts'

export default feature(functions, f => {
  f.record('FormStar', { home: 'person', fields: { form_id: z.string() }, parent: 'Form', skipsTrash: true })
  f.function(
    'countFormResponses',
    { input: { form_id: z.string() }, access: on('Form', 'form_id', 'MANAGE') },
    async ({ form_id }, c) => {
      const [responses, requests] = await Promise.all([
        c.asSystem.count('FormResponse', 'form_id', { query: { form_id } }),
        c.asSystem.count('FormAssignment', 'form_id', { query: openRequests(form_id) }),
      ])
      return { responses: responses[form_id] ?? 0, requests: requests[form_id] ?? 0 }
    },
  )
  f.function('getFormsOverview', { input: { workspace_id: z.string() }, access: memberOrPartner }, getFormsOverview)
})
