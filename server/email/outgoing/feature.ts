import { z } from 'zod'
import { EMAIL_ERROR_CODES } from '#common/email/errorCodes.ts'
import * as functions from '#common/email/outgoing/functions.ts'
import { OUTGOING_STATES } from '#common/email/records.ts'
import { type Access, may, on } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { id } from '#server/core/inputs.ts'
import { followClosed } from '#server/core/reach/followClosed.ts'
import { cancelOutgoing } from '#server/email/outgoing/cancelOutgoing.ts'
import { followOutcomes } from '#server/email/outgoing/followOutcomes.ts'
import { followReports } from '#server/email/outgoing/followReports.ts'
import { followTeams, followUsers, followWriters, sendsEmail } from '#server/email/outgoing/followWriters.ts'
import { readDeliveryFacts } from '#server/email/outgoing/readDeliveryFacts.ts'
import { serveSending } from '#server/email/outgoing/sendOutgoing.ts'
import { sendOutgoingNow } from '#server/email/outgoing/sendOutgoingNow.ts'
import { about } from '#server/email/shared/about.ts'

const text = z.string().max(1000)
const instant = z.iso.datetime()
const size = z.int().min(0)
const recipients = z.array(
  z.object({
    role: z.enum(['TO', 'CC', 'BCC']),
    address: text,
    name: text.optional(),
    submission: z.object({ state: z.enum([...OUTGOING_STATES, 'NOT_OBSERVED']), answer: text.optional() }).optional(),
  }),
)

/** Sends what people have queued, through the servers of their mailboxes, and keeps what has become of it. */
export default feature(functions, f => {
  const parent = { MailboxConnection: 'connectionId' } as const
  f.record('OutgoingEmail', {
    parent,
    read: 'VIEW',
    write: 'SYSTEM',
    skipsTrash: true,
    index: ['copyFolderIds', 'threadId', 'messageId'],
    projections: { row: { without: ['text', 'html', 'references'] } },
    fields: {
      connectionId: id,
      contextKind: z.literal('MAILBOX'),
      formatVersion: z.literal(3),
      state: z.enum(OUTGOING_STATES),
      subject: text,
      fromName: text.optional(),
      fromAddress: text,
      recipients,
      returned: z.array(text).optional(),
      text: z.string().optional(),
      html: z.string().optional(),
      attachments: z.array(
        z.object({
          id,
          filename: text,
          size,
          contentType: text.optional(),
          inline: z.boolean().optional(),
          contentId: text.optional(),
          file_url: text.optional(),
          source: z.object({ sourceId: id, index: size }).optional(),
        }),
      ),
      delivery: z.object({ mode: z.enum(['NOW', 'SCHEDULED']), timeZone: text.nullish() }),
      notBefore: instant,
      messageId: text.nullish(),
      references: z.array(text).optional(),
      threadId: z.string().max(1300).optional(),
      snippet: text.optional(),
      about: about.nullish(),
      is_automatic: z.literal(true).optional(),
      draftId: id.nullish(),
      takenOverBy: id.nullish(),
      file: text.nullish(),
      code: z.enum(EMAIL_ERROR_CODES).nullish(),
      waitingSince: instant.nullish(),
      copies: z
        .array(
          z.object({
            id,
            folderId: id,
            path: text,
            uidValidity: text,
            uid: size,
            presence: z.enum(['PRESENT', 'UNOBSERVED']),
            seen: z.boolean().optional(),
            connectionRevision: size,
          }),
        )
        .optional(),
      copyFolderIds: z.array(id).optional(),
    },
  })
  f.record('OutgoingBlindCopies', {
    home: 'person',
    parent: { OutgoingEmail: 'outgoingId' },
    write: 'SYSTEM',
    skipsTrash: true,
    fields: { outgoingId: id, recipients },
  })

  const sends: Access<{ outgoing_id: string }> = [on('OutgoingEmail', 'outgoing_id', 'VIEW'), may('email.send')]
  const input = { outgoing_id: id }
  f.function('cancelOutgoing', { input, access: sends, once: 'OUTBOX_CANCEL' }, cancelOutgoing)
  f.function('sendOutgoingNow', { input, access: sends }, sendOutgoingNow)
  f.function(
    'readDeliveryFacts',
    { input: { outgoing_id: id }, access: on('OutgoingEmail', 'outgoing_id', 'VIEW') },
    readDeliveryFacts,
  )
  serveSending(f)
  f.follow('OutgoingEmail', followOutcomes)
  f.follow('RetrievedMessage', followReports)
  followClosed(f, sendsEmail, followWriters, followWriters)
  f.follow('MailboxConnection', followUsers)
  f.follow('Team', followTeams)
})
