import { z } from 'zod'
import * as functions from '#common/forms/lists/functions.ts'
import { memberOrPartner, on } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { getFormsOverview } from '#server/forms/lists/getFormsOverview.ts'
import { countResponses } from '#server/forms/shared/countResponses.ts'

export default feature(functions, f => {
  f.record('FormStar', {
    home: 'person',
    fields: { form_id: z.string() },
    parent: 'Form',
    write: 'VIEW',
    skipsTrash: true,
  })
  f.function(
    'countFormResponses',
    { input: { form_id: z.string() }, access: on('Form', 'form_id', 'MANAGE') },
    ({ form_id }, c) => countResponses(c, [form_id]),
  )
  f.function('getFormsOverview', { input: { workspace_id: z.string() }, access: memberOrPartner }, getFormsOverview)
})
