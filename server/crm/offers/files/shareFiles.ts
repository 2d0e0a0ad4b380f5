import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import { isShareOpen } from '#common/crm/messaging/conversations/records.ts'
import type * as functions from '#common/crm/offers/files/functions.ts'
import type { ResourceChoice, ResourceReview } from '#common/crm/offers/files/functions.ts'
import type { PortalPlace } from '#common/crm/portal/functions.ts'
import { Answer } from '#server/core/door/answer.ts'
import { notFound, stale } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { addressOf, findFile, findFiles } from '#server/core/files/files.ts'
import { isOpenedBy, openAttachments } from '#server/core/files/namedFiles.ts'
import { openStoredFile } from '#server/core/files/openStoredFile.ts'
import { hashOfReview } from '#server/core/hashOfReview.ts'
import { listOpenLinks } from '#server/crm/links/shared/openLinks.ts'
import { shareOf } from '#server/crm/messaging/shared/shareOf.ts'
import { fileGone, shareEnded } from '#server/crm/offers/files/errors.ts'
import { openPortal } from '#server/crm/portal/shared/openPortal.ts'
import { tellPortal } from '#server/crm/portal/shared/tellPortal.ts'

const MOST_FILES = 500

/** The files of the tasks that belong to a ticket, as far as the caller opens these. */
export async function portalFileChoices({ record_id }: { record_id: string }, c: Reading): Promise<ResourceChoice[]> {
  const links = await listOpenLinks({ record_id }, c)
  const ids = links.flatMap(({ link }) => (link.source_entity === 'Task' ? link.source_id : []))
  const tasks = ids.length ? await c.list('Task', { query: { id: ids }, limit: ids.length }) : []
  const open = await Promise.all(tasks.map(task => openAttachments<{ file_url?: string }>(c, task)))
  const named = tasks.flatMap(({ id: task_id, title: task }, at) =>
    open[at]!.flatMap(({ file_url = '' }) => {
      const file_key = /\/uploads\/platform\/([0-9a-f]{64})/.exec(file_url)?.[1]
      return file_key ? { task_id, task, file_key } : []
    }),
  )
  const files = await findFiles(
    c.queries,
    named.map(({ file_key }) => file_key),
  )
  return named
    .flatMap(each => {
      const file = files.find(({ key }) => key === each.file_key)
      return file ? { ...each, name: file.name, size: file.size } : []
    })
    .slice(0, MOST_FILES)
}

export async function reviewPortalResource(
  { conversation_id, task_id, file_key, file_name }: InputOf<typeof functions.reviewPortalResource>,
  c: Reading,
): Promise<ResourceReview> {
  const conversation = shareOf(await c.get('CrmConversation', conversation_id))
  if (!isShareOpen(conversation)) throw shareEnded()
  const choices = await portalFileChoices(conversation, c)
  const file = await findFile(c.queries, file_key)
  if (!file || !choices.some(each => each.task_id === task_id && each.file_key === file_key)) throw fileGone()
  const seen = { file_name, type: file.type, size: file.size, sha256: file.sha256 }
  return { ...seen, review: hashOfReview([conversation_id, seen]) }
}

export async function sharePortalResource(
  { review, ...input }: InputOf<typeof functions.sharePortalResource>,
  c: Changing,
) {
  if ((await reviewPortalResource(input, c)).review !== review) throw stale()
  const { record_id, principal_id } = shareOf(await c.get('CrmConversation', input.conversation_id))
  tellPortal(c, principal_id)
  return c.asSystem.create('PortalResource', { record_id, ...input })
}

export async function revokePortalResource(
  { resource_id }: InputOf<typeof functions.revokePortalResource>,
  c: Changing,
) {
  const resource = await c.asSystem.update('PortalResource', resource_id, ({ revoked_at }) => ({
    revoked_at: revoked_at ?? new Date().toISOString(),
  }))
  const [conversation] = await c.asSystem.list('CrmConversation', { query: { id: resource.conversation_id }, limit: 1 })
  if (conversation?.principal_id) tellPortal(c, conversation.principal_id)
  return resource
}

/** Whether each of these is still among the files of its task. */
const findKept = (resources: RecordOf<'PortalResource'>[], { queries }: Pick<Reading, 'queries'>) =>
  Promise.all(resources.map(({ task_id, file_key }) => isOpenedBy(queries, task_id, file_key)))

export async function listMissingResources({ record_id }: { record_id: string }, c: Reading) {
  const resources = await c.list('PortalResource', { query: { record_id, revoked_at: null }, limit: MOST_FILES })
  const isKept = await findKept(resources, c)
  return resources.flatMap(({ id }, at) => (isKept[at] ? [] : id))
}

/** What the customer may save who follows this request, as long as its task still has it. */
async function listOpen({ case_id, ...place }: PortalPlace & { case_id: string }, c: Reading, id?: string) {
  const { inside, principal, customers } = await openPortal(place, c)
  const query = { id: case_id, principal_id: principal.id }
  const [conversation] = await inside.list('CrmConversation', { query, limit: 1 })
  if (!conversation || !isShareOpen(conversation)) throw notFound()
  const own = { id: conversation.record_id, customer_id: customers }
  if (!(await inside.list('CrmRecord', { query: own, limit: 1 })).length) throw notFound()
  const resources = await inside.list('PortalResource', {
    query: { conversation_id: case_id, revoked_at: null, ...(id && { id }) },
    sort: '-created_date',
    limit: 100,
  })
  const isKept = await findKept(resources, c)
  return resources.filter((_, at) => isKept[at])
}

export async function listPortalResources(input: InputOf<typeof functions.listPortalResources>, c: Reading) {
  const resources = await listOpen(input, c)
  const files = await findFiles(
    c.queries,
    resources.map(({ file_key }) => file_key),
  )
  return resources.map(({ id, file_name, file_key }) => ({
    id,
    file_name,
    size: files.find(({ key }) => key === file_key)?.size ?? 0,
  }))
}

export async function readPortalResource(
  dataFolder: string,
  { resource_id, ...input }: PortalPlace & { case_id: string; resource_id: string },
  c: Reading,
) {
  const [resource] = await listOpen(input, c, resource_id)
  const stored = resource && (await findFile(c.queries, resource.file_key))
  const file = stored && (await openStoredFile(dataFolder, addressOf(stored.key)))
  if (!file) throw notFound()
  return new Answer(Buffer.from(await file.arrayBuffer()), { file: { name: resource.file_name, type: stored.type } })
}
