import { z } from 'zod'
import * as functions from '#common/email/copies/functions.ts'
import { SUBMITTED_ACTIONS } from '#common/email/records.ts'
import { on } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { id } from '#server/core/inputs.ts'
import { checkSubmittedLocation } from '#server/email/copies/checkSubmittedLocation.ts'
import { copySentMail } from '#server/email/copies/copySentMail.ts'
import { operateSubmittedLocation } from '#server/email/copies/operateSubmittedLocation.ts'

const access = on('OutgoingEmail', 'outgoing_id', 'VIEW')

/** Keeps copies of sent mails on the mail server, and finds them again there. */
export default feature(functions, f => {
  const { settings } = f
  const always = { access, inSteps: true, once: 'MAILBOX_OPERATION' } as const
  f.function('copySentMail', { ...always, input: { outgoing_id: id, folder_id: id } }, (asked, c) =>
    copySentMail(asked, c, settings),
  )
  f.function(
    'operateSubmittedLocation',
    {
      ...always,
      input: {
        outgoing_id: id,
        location_id: id,
        kind: z.enum(SUBMITTED_ACTIONS),
        seen: z.boolean().optional(),
        folder_id: id.optional(),
      },
    },
    (asked, c) => operateSubmittedLocation(asked, c, settings),
  )
  f.function(
    'checkSubmittedLocation',
    { access, inSteps: true, input: { outgoing_id: id, location_id: id } },
    (asked, c) => checkSubmittedLocation(asked, c, settings),
  )
})
