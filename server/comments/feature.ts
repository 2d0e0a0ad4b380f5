import { z } from 'zod'
import { MOST_CHARACTERS } from '#common/comments/commentLimit.ts'
import * as functions from '#common/comments/functions.ts'
import { labelsOfFile, namesOfFiles } from '#common/files/namesOfFiles.ts'
import { countRecipients, deliverComment } from '#server/comments/deliverComment.ts'
import { followSubtasks } from '#server/comments/followSubtasks.ts'
import { noteVisit } from '#server/comments/noteVisit.ts'
import { offerComment } from '#server/comments/offerComment.ts'
import { serveTelling, tellOfComment } from '#server/comments/tellOfComment.ts'
import { changeComment, reactToComment, writeComment } from '#server/comments/writeComments.ts'
import { on } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { id } from '#server/core/inputs.ts'

const email = z.string()
const body = z.string().max(MOST_CHARACTERS)
const attachments = z.array(z.looseObject({})).max(50)
const onComment = on('Comment', 'comment_id', 'VIEW')

export default feature(functions, f => {
  f.record('Comment', {
    fields: {
      task_id: id,
      body_rich: z.string(),
      body_text: z.string().optional(),
      client_request_id: id,
      rule_name: z.string().optional(),
      parent_comment_id: z.string().nullish(),
      attachments: attachments.optional(),
      reactions: z.record(z.string(), z.array(email)).optional(),
      reaction_details: z.array(z.object({ emoji: z.string(), email, reacted_at: z.string() })).optional(),
      edited_at: z.string().nullish(),
      reply_count: z.number().int().optional(),
      deleted_replies: z.array(z.number().int()).optional(),
      last_reply_at: z.string().nullish(),
      reply_emails: z.array(email).optional(),
    },
    parent: 'Task',
    read: 'VIEW',
    write: 'SYSTEM',
    isReadWithParent: true,
    series: 'parent_comment_id',
    tallies: { Task: () => ({ comment_count: true }) },
    search: ['body_text', ({ attachments = [] }) => attachments.flatMap(labelsOfFile)],
    found: ({ id, task_id, body_text, attachments = [], created_by, parent_comment_id }) => ({
      kind: 'task_content',
      title: body_text || namesOfFiles(attachments),
      author: created_by,
      task_id,
      comment_id: id,
      root_comment_id: parent_comment_id,
    }),
    projections: { shown: { without: ['body_text'] }, words: ['body_text', 'attachments'] },
    hiddenBy: 'HiddenComment',
    skipsTrash: true,
  })
  f.record('CommentThreadVisit', {
    home: 'person',
    fields: { comment_id: id, task_id: id, read_count: z.number().int() },
    parent: { Comment: 'comment_id' },
    index: ['task_id'],
    skipsTrash: true,
  })
  f.record('HiddenComment', {
    home: 'person',
    fields: { comment_id: id, task_id: id },
    parent: { Comment: 'comment_id' },
    index: ['task_id'],
    skipsTrash: true,
  })

  f.job(tellOfComment, serveTelling)

  offerComment()
  f.function(
    'createComment',
    {
      input: {
        client_request_id: id,
        task_id: id,
        body_rich: body,
        parent_comment_id: id.optional(),
        attachments: attachments.optional(),
      },
      access: on('Task', 'task_id', 'VIEW'),
    },
    writeComment,
  )
  f.function('getTaskUpdateDelivery', { input: { task_id: id }, access: on('Task', 'task_id', 'VIEW') }, (input, c) =>
    countRecipients(input, c, f.settings),
  )
  f.function(
    'sendTaskUpdateDelivery',
    {
      input: { task_id: id, comment_id: id, channels: z.array(z.enum(['sms', 'email'])).max(2) },
      access: onComment,
    },
    deliverComment,
  )
  f.function(
    'manageComment',
    {
      input: {
        comment_id: id,
        action: z.enum(['update', 'delete']),
        body_rich: body.optional(),
        attachments: attachments.optional(),
        delete_scope: z.enum(['me', 'everyone']).optional(),
      },
      access: onComment,
    },
    changeComment,
  )
  f.function('markCommentThreadRead', { input: { comment_id: id }, access: onComment }, async ({ comment_id }, c) =>
    noteVisit(c, await c.get('Comment', comment_id)),
  )
  f.function(
    'toggleCommentReaction',
    { input: { comment_id: id, emoji: z.emoji().max(32), isOn: z.boolean() }, access: onComment },
    reactToComment,
  )
  f.function(
    'followSubtasks',
    {
      input: { task_id: id, email: email.trim().toLowerCase(), isOn: z.boolean() },
      access: on('Task', 'task_id', 'VIEW'),
    },
    followSubtasks,
  )
})
