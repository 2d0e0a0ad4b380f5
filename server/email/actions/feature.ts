import { z } from 'zod'
import * as functions from '#common/email/actions/functions.ts'
import { MAILS_AT_ONCE } from '#common/email/mailbox/records.ts'
import { MAIL_OPERATIONS } from '#common/email/records.ts'
import { on } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { id } from '#server/core/inputs.ts'
import { checkRemoteOperation } from '#server/email/actions/checkRemoteOperation.ts'
import { operateRemoteFolder } from '#server/email/actions/operateRemoteFolder.ts'
import { operateRemoteMail } from '#server/email/actions/operateRemoteMail.ts'

const access = on('MailboxConnection', 'connection_id', 'VIEW')

/** Changes mailboxes at their mail servers, for all who share them. */
export default feature(functions, f => {
  const { settings } = f
  const always = { inSteps: true, once: 'MAILBOX_OPERATION' } as const
  f.function(
    'operateRemoteMail',
    {
      ...always,
      input: {
        connection_id: id,
        kind: z.enum(MAIL_OPERATIONS),
        mails: z
          .array(z.object({ source_id: id, folder_id: id }))
          .min(1)
          .max(MAILS_AT_ONCE),
        seen: z.boolean().optional(),
        folder_id: id.optional(),
        is_automatic: z.boolean().optional(),
      },
      access,
    },
    (asked, c) => operateRemoteMail(asked, c, settings),
  )
  f.function(
    'operateRemoteFolder',
    {
      ...always,
      input: {
        connection_id: id,
        folder_id: id.optional(),
        name: z
          .string()
          .trim()
          .min(1)
          .max(100)
          .regex(/^[^\p{Cc}]*$/u),
      },
      access,
    },
    (asked, c) => operateRemoteFolder(asked, c, settings),
  )
  f.function(
    'checkRemoteOperation',
    { input: { operation_id: id }, access: on('MailboxOperation', 'operation_id', 'VIEW'), inSteps: true },
    (asked, c) => checkRemoteOperation(asked, c, settings),
  )
})
