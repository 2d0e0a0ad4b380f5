import { z } from 'zod'
import * as functions from '#common/email/mailbox/functions.ts'
import { MAILS_AT_ONCE } from '#common/email/mailbox/records.ts'
import { member, on } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { id } from '#server/core/inputs.ts'
import { countMail } from '#server/email/mailbox/countMail.ts'
import { bulkMailMetadata, MOST_LABELS, removeMailLabel, saveMailLabel } from '#server/email/mailbox/organizeMail.ts'

/** How people keep order in mail for themselves, also in a mailbox that they share. */
export default feature(functions, f => {
  const own = { home: 'person', write: 'SYSTEM', skipsTrash: true } as const
  f.record('MailMetadata', {
    ...own,
    parent: { RetrievedMessage: 'sourceId' },
    index: ['connectionId', 'labelIds'],
    fields: {
      sourceId: id,
      connectionId: id,
      starred: z.boolean().optional(),
      snoozedUntil: z.iso.datetime().nullish(),
      muted: z.boolean().optional(),
      labelIds: z.array(id).max(MOST_LABELS).optional(),
    },
  })
  f.record('MailLabel', {
    ...own,
    parent: { MailboxConnection: 'connectionId' },
    fields: { connectionId: id, name: z.string().min(1).max(80) },
  })
  f.function(
    'bulkMailMetadata',
    {
      input: {
        sourceIds: z.array(id).min(1).max(MAILS_AT_ONCE),
        change: z.strictObject({
          starred: z.boolean().optional(),
          snoozedUntil: z.iso.datetime().nullish(),
          muted: z.boolean().optional(),
          addLabelId: id.optional(),
          labelIds: z.array(id).max(MOST_LABELS).optional(),
        }),
      },
      access: member,
    },
    bulkMailMetadata,
  )
  f.function(
    'saveMailLabel',
    {
      input: { connectionId: id, id: id.optional(), name: z.string().trim().min(1).max(80) },
      access: on('MailboxConnection', 'connectionId', 'VIEW'),
      once: 'MAIL_EXPERIENCE',
    },
    saveMailLabel,
  )
  f.function('removeMailLabel', { input: { id }, access: on('MailLabel', 'id', 'VIEW') }, removeMailLabel)
  f.function('countMail', { input: {}, access: member }, countMail)
})
