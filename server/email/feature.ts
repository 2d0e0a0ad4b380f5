import { z } from 'zod'
import { EMAIL_ERROR_CODES } from '#common/email/errorCodes.ts'
import {
  MAIL_PROVIDERS,
  OPERATION_KINDS,
  OPERATION_OUTCOMES,
  RECEIVE_STATES,
  REPORTED_ACTIONS,
  SENDING_PURPOSES,
  SPECIAL_USES,
} from '#common/email/records.ts'
import { feature } from '#server/core/feature.ts'
import { id } from '#server/core/inputs.ts'

const text = z.string().max(1000)
const instant = z.iso.datetime()
const count = z.int().min(0)
const code = z.enum(EMAIL_ERROR_CODES).nullish()
const path = z.string().min(1).max(1000)
const endpoint = z.object({ host: z.string().max(255), port: z.int().min(1).max(65535), username: text })
const addresses = z.array(z.object({ name: text, address: text }))
const progress = {
  state: z.enum(RECEIVE_STATES),
  code,
  lastCompletedAt: instant.nullish(),
  nextDueAt: instant.nullish(),
}
const cursor = z.object({ uidValidity: text, next: count, low: count, exists: count, modseq: text.nullish() }).nullish()

/**
 * Mailboxes of people and teams, and what lies in them. What people do with these stands in the rooms beside this file, each with a
 * feature of its own.
 */
export default feature({}, f => {
  f.record('MailboxConnection', {
    parent: 'Workspace',
    read: 'VIEW',
    write: 'SYSTEM',
    isPlace: true,
    index: ['address'],
    skipsTrash: true,
    fields: {
      name: text,
      address: z.string().max(320),
      kind: z.enum(['PERSONAL', 'SHARED']),
      provider: z.enum(MAIL_PROVIDERS),
      revision: count,
      endpoints: z.object({ smtp: endpoint, imap: endpoint }).nullish(),
      selectedFolders: z.array(path).max(1000).optional(),
      verifiedFolders: z.array(path).max(10_000).optional(),
      historySince: instant.nullish(),
      verifiedAt: instant.nullish(),
      disconnectedAt: instant.nullish(),
      sendingProblem: z.enum(EMAIL_ERROR_CODES).nullish(),
      senderVerifiedUntil: instant.nullish(),
      senderToldOf: instant.nullish(),
      allowedPurposes: z.array(z.enum(SENDING_PURPOSES)).optional(),
      allowedUserIds: z.array(id).max(5000),
      allowedTeamIds: z.array(id).max(1000).optional(),
    },
    sample: { allowedUserIds: ['ada'] },
  })

  const inMailbox = { parent: { MailboxConnection: 'connectionId' }, read: 'VIEW', skipsTrash: true } as const
  f.record('MailboxReceiving', {
    ...inMailbox,
    write: 'SYSTEM',
    fields: {
      connectionId: id,
      enabled: z.boolean(),
      revision: count,
      failures: count.optional(),
      folders: z.array(z.object({ path, ...progress, left: count.optional(), cursor })),
      ...progress,
    },
  })
  f.record('MailFolder', {
    ...inMailbox,
    write: 'SYSTEM',
    fields: {
      connectionId: id,
      path,
      name: text,
      delimiter: text.nullish(),
      selectable: z.boolean(),
      specialUse: z.enum(SPECIAL_USES).nullish(),
      flags: z.array(text).optional(),
      remotePathRetired: z.boolean().optional(),
      remoteReviewRequired: z.boolean().optional(),
      remoteOperationPending: z.boolean().optional(),
      connectionRevision: count,
      observationRevision: count,
      observedAt: instant,
    },
  })
  f.record('RetrievedMessage', {
    ...inMailbox,
    write: 'SYSTEM',
    series: 'threadId',
    index: ['folderIds', 'unreadIn', 'copyKeys', 'identity'],
    search: [
      ({ parsed }) => [parsed.subject],
      ({ parsed: { from, to, cc, attachments }, searchText = '' }) => [
        ...[from, to, cc].flat().flatMap(({ name, address }) => [name, address]),
        ...attachments.map(({ filename }) => filename),
        searchText,
      ],
    ],
    projections: { row: { without: ['searchText'] }, place: ['identity', 'locations'], words: ['parsed'] },
    fields: {
      connectionId: id,
      file: text.nullish(),
      size: count,
      parsed: z.object({
        from: addresses,
        to: addresses,
        cc: addresses,
        replyTo: addresses,
        subject: text,
        text,
        date: text.nullish(),
        attachments: z.array(z.object({ filename: text, contentType: text, size: count, inline: z.boolean() })),
        references: z.array(text),
        inReplyTo: text.nullish(),
        messageId: text.nullish(),
        review: z.array(text),
        isAutomatic: z.boolean().optional(),
        reports: z
          .array(z.object({ address: text, action: z.enum(REPORTED_ACTIONS), status: text.optional() }))
          .optional(),
      }),
      reviewCode: code,
      threadId: z.string().max(1300),
      locations: z.array(
        z.object({
          kind: z.enum(['ORIGINAL', 'OCCURRENCE']),
          id,
          observationRevision: count,
          folderId: id,
          path,
          uidValidity: text,
          uid: count,
          seen: z.boolean(),
          flagged: z.boolean(),
          answered: z.boolean(),
        }),
      ),
      folderIds: z.array(id),
      unreadIn: z.array(id),
      copyKeys: z.array(text),
      searchText: z.string().max(50_000).optional(),
      identity: text,
    },
  })
  f.record('MailboxOperation', {
    ...inMailbox,
    write: 'SYSTEM',
    fields: {
      connectionId: id,
      kind: z.enum(OPERATION_KINDS),
      outcome: z.enum(OPERATION_OUTCOMES),
      copies: z.array(z.object({ sourceId: id, folderId: id, path, uidValidity: text, uid: count })).optional(),
      path: path.nullish(),
      formerPath: path.nullish(),
      seen: z.boolean().nullish(),
      outgoingId: id.nullish(),
      code,
    },
  })
})
