import { z } from 'zod'
import * as functions from '#common/forms/output/functions.ts'
import { memberOrPartner } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { getFormsInbox } from '#server/forms/output/getFormsInbox.ts'

export default feature(functions, f => {
  f.function(
    'getFormsInbox',
    {
      input: { workspace_id: z.string(), form_id: z.string().optional(), cursor: z.string().max(500).optional() },
      access: memberOrPartner,
    },
    getFormsInbox,
  )
})
