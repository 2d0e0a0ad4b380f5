import { groupBy } from '#common/core/groupBy.ts'
import type { RecordOf } from '#common/core/records.ts'
import { sectionOfRecord } from '#common/crm/records/records.ts'
import type { Changing } from '#server/core/feature.ts'
import { inNameOf } from '#server/core/reach/inNameOf.ts'
import { textIn } from '#server/email/outgoing/copy.ts'
import { inEachLanguage, notify } from '#server/notifications/shared/notify.ts'

type Email = RecordOf<'OutgoingEmail'>
type Told = Pick<Email, 'id' | 'about' | 'connectionId' | 'draftId' | 'state' | 'subject' | 'workspace_id'>

/** Once the same draft is sent again, what was told of it before is settled. */
export const newsOfEmail = ({ id, draftId }: Pick<Email, 'id' | 'draftId'>) => `OutgoingEmail ${draftId ?? id}`

/** Tells these accounts what has become of a message that they would otherwise not see. */
export async function tellOfOutgoing(
  c: Changing,
  email: Told,
  title: Parameters<ReturnType<typeof textIn>>[0],
  to: readonly string[],
  group = newsOfEmail(email),
) {
  const { subject, workspace_id } = email
  const people = await Promise.all(
    [...new Set(to)].map(async account => ({ account, url: await findUrl(email, account, c) })),
  )
  for (const [url, there] of groupBy(people, person => person.url))
    await c.start(notify, {
      to: there.map(({ account }) => account),
      event: 'reports',
      type: 'EMAIL_NOT_SENT',
      title: inEachLanguage(language => textIn(language)(title)),
      message: subject || inEachLanguage(language => textIn(language)('No subject')),
      url,
      workspace: workspace_id ?? '',
      group,
    })
}

/** What was written about a record stands there, for whoever reads that. All else is in the mailbox, and so is what it still waits for. */
async function findUrl({ about, connectionId, state, workspace_id }: Told, account: string, c: Changing) {
  const workspace = workspace_id ?? ''
  const reader = about && state !== 'QUEUED' ? await inNameOf(c, account, workspace) : undefined
  const [record] = reader ? await reader.list('CrmRecord', { query: { id: about!.record_id } }) : []
  if (record) return `/CRM?section=${sectionOfRecord(record.kind)}&record=${record.id}`
  const query = new URLSearchParams({ workspace, connection: connectionId, section: 'OUTGOING' })
  return `/WorkspaceEmail?${query.toString()}`
}
