import '#server/office/notices/copy.ts'
import { z } from 'zod'
import { MAX_NOTICE_BODY, MAX_NOTICE_TITLE } from '#common/office/notices/formalNotice.ts'
import * as functions from '#common/office/notices/functions.ts'
import { member } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { acknowledge, publish, readHistory, readPending } from '#server/office/notices/formalNotices.ts'
import { insider } from '#server/office/shared/organization.ts'

const text = (longest: number) => z.string().trim().min(1).max(longest)
const audience = z.enum(['WORKSPACE', 'PERSON'])

export default feature(functions, f => {
  f.record('FormalNotice', {
    fields: {
      title: text(MAX_NOTICE_TITLE),
      body: text(MAX_NOTICE_BODY),
      audience,
      recipients: z.int(),
      acknowledged: z.int(),
      author_name: z.string(),
      is_private: z.boolean().optional(),
      member_emails: z.array(z.string()).optional(),
    },
    projections: { head: ['title', 'audience', 'author_name', 'recipients', 'acknowledged'] },
    parent: 'Workspace',
    isPlace: ({ is_private }) => !!is_private,
    read: 'VIEW',
    write: 'SYSTEM',
  })
  f.record('FormalNoticeReceipt', {
    home: 'person',
    write: 'SYSTEM',
    fields: { notice_id: z.string(), is_acknowledged: z.boolean() },
  })

  f.function('noticeHistory', { input: {}, access: insider }, (_, c) => readHistory(c))
  f.function(
    'publishNotice',
    {
      input: {
        requestId: z.uuid(),
        title: text(MAX_NOTICE_TITLE),
        body: text(MAX_NOTICE_BODY),
        audience,
        recipient: z.string().trim().toLowerCase().max(320),
      },
      access: insider,
    },
    publish,
  )
  f.function('pendingNotice', { input: {}, access: member }, (_, c) => readPending(c))
  f.function('acknowledgeNotice', { input: { notice_id: z.string() }, access: insider }, acknowledge)
})
