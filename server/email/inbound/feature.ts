import { z } from 'zod'
import * as functions from '#common/email/inbound/functions.ts'
import { on } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { findWorkspaces } from '#server/core/reach/people.ts'

/** Takes mail into channels and tasks: `offerToMailHost.ts` says what becomes of it. */
export default feature(functions, f => {
  f.function(
    'getTaskInboundAddress',
    { input: { task_id: z.string().min(1).max(100) }, access: on('Task', 'task_id', 'VIEW') },
    async ({ task_id }, c) => {
      const [domain] = f.settings.HOSTED_MAIL?.domains ?? []
      if (!domain) return { address: null }
      const { task_number } = await c.get('Task', task_id)
      // Another workspace has a task with this number too.
      const isKnown = task_number && (await findWorkspaces(c.queries, c.caller.account)).length < 2
      return { address: `task-${isKnown ? task_number : task_id}@${domain}` }
    },
  )
})
