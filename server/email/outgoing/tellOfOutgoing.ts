import type { RecordOf } from '#common/core/records.ts'
import type { Changing } from '#server/core/feature.ts'
import { textIn } from '#server/email/outgoing/copy.ts'
import { inEachLanguage, notify } from '#server/notifications/shared/notify.ts'

/** Tells these accounts what has become of a message that they would otherwise not see. */
export async function tellOfOutgoing(
  c: Changing,
  { connectionId, subject, workspace_id }: Pick<RecordOf<'OutgoingEmail'>, 'connectionId' | 'subject' | 'workspace_id'>,
  title: Parameters<ReturnType<typeof textIn>>[0],
  to: readonly string[],
) {
  const workspace = workspace_id ?? ''
  const query = new URLSearchParams({ workspace, connection: connectionId, section: 'OUTGOING' })
  await c.start(notify, {
    to: [...new Set(to)],
    event: 'reports',
    type: 'EMAIL_NOT_SENT',
    title: inEachLanguage(language => textIn(language)(title)),
    message: subject || inEachLanguage(language => textIn(language)('No subject')),
    url: `/WorkspaceEmail?${query.toString()}`,
    workspace,
  })
}
