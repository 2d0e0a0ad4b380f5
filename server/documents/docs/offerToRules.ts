import { defaultResourcePath } from '#common/access/sharing.ts'
import type { RecordOf } from '#common/core/records.ts'
import { preview } from '#common/core/text/plainText.ts'
import { offerEvent } from '#server/automations/shared/events.ts'
import { offerStep, type Outcome } from '#server/automations/shared/steps.ts'
import type { Changing } from '#server/core/feature.ts'
import { createDoc } from '#server/documents/docs/writeDoc.ts'
import { linkTask } from '#server/documents/shared/linkTask.ts'

const LONGEST_EXCERPT = 300

offerEvent({
  of: 'Doc',
  types: ['doc.created'],
  find: ({ action }) => (action === 'created' ? ['doc.created'] : []),
  async read({ id }, inside) {
    const [doc] = await inside.list('Doc', { query: { id } })
    if (!doc) return
    const { workspace_id, title, body_rich, created_by, scope_type, scope_id } = doc
    return {
      about: { kind: 'Doc', id, url: defaultResourcePath('Doc', id) },
      context: {
        workspace_id,
        ...(scope_type === 'SPACE' && { space_id: scope_id }),
        ...(scope_type === 'LIST' && { list_id: scope_id }),
        doc_id: id,
        title,
        description: preview(body_rich.slice(0, 10 * LONGEST_EXCERPT), LONGEST_EXCERPT),
        created_by,
      },
    }
  },
})

async function link(c: Changing, docId: string, task: string): Promise<Outcome> {
  await c.check('Doc', docId, 'EDIT')
  const { id, title } = await c.get('Doc', docId, { projection: 'doc_list' })
  await linkTask(c, id, task)
  return { affected: [{ type: 'doc', id, label: title }] }
}

/** Whoever reaches the task finds its document, and nobody else does. */
function placeBeside({ list_id, is_private, member_emails, inherit_access }: RecordOf<'Task'>, workspace: string) {
  if (!list_id) return { scope_type: 'WORKSPACE', scope_id: workspace, is_private: true } as const
  return {
    scope_type: 'LIST',
    scope_id: list_id,
    ...(is_private && { is_private, member_emails, inherit_access }),
  } as const
}

offerStep({
  type: 'create_doc_linked',
  async run({ title = '', docId }, { c, task }) {
    if (docId) return link(c, docId, task!.id)
    const { doc } = await createDoc({ ...placeBeside(task!, c.caller.workspace), title: title.slice(0, 500) }, c)
    return link(c, doc.id, task!.id)
  },
})
offerStep({ type: 'attach_doc_to_task', run: ({ docId = '' }, { c, task }) => link(c, docId, task!.id) })
