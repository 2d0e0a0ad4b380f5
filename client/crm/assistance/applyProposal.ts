import { openFollowUpTask } from '#client/crm/records/shared/openFollowUpTask.ts'
import { openRecordEditor } from '#client/crm/records/shared/openRecordEditor.ts'
import { openCompose } from '#client/email/shared/openCompose.ts'
import { crmDrafts, draftKey } from '#client/ui/requests/crmDrafts.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { RequestFamily } from '#common/core/requests.ts'
import type { AssistanceProposal } from '#common/crm/assistance/functions.ts'

type CrmRecord = RecordOf<'CrmRecord'>

/** Types something into a form of the CRM, in the name of whoever has asked for it. They read it there, and save it. */
function typeInto(family: RequestFamily, subject: string, values: object, standing: object = {}) {
  const key = draftKey(family, subject)
  const typed = Object.entries(values).map(([name, to]) => [
    name,
    { from: (standing as Record<string, unknown>)[name] ?? '', to: to as unknown },
  ])
  crmDrafts.set(key, { ...crmDrafts.get(key), ...Object.fromEntries(typed) })
}

/** What somebody has typed into such a form and not saved. */
const typedIn = (family: RequestFamily, subject: string, name: string) =>
  (crmDrafts.get(draftKey(family, subject))[name]?.to as string | undefined)?.trim() ?? ''

/** The note stands below the others of the record, where it is saved. One that somebody has begun goes on with it. */
export const takeIntoNote = ({ id }: CrmRecord, body: string) =>
  typeInto('CRM_NOTE', id, { body: [typedIn('CRM_NOTE', id, 'body'), body].filter(Boolean).join('\n\n') })

export function takeIntoEditor(record: CrmRecord, { status, priority }: AssistanceProposal) {
  const values = { ...(status && { status }), ...(priority && { priority }) }
  typeInto('CRM_RECORD', record.id, values, record)
  openRecordEditor({ record_id: record.id })
}

/** What the task is called that somebody has begun there, if there is one. */
export const begunTask = ({ id }: CrmRecord) =>
  typedIn('CONNECTED_WORK', id, 'title') || typedIn('CONNECTED_WORK', id, 'description')

export function takeIntoTask({ id }: CrmRecord, { title, description = '' }: { title: string; description?: string }) {
  typeInto('CONNECTED_WORK', id, { title, description })
  openFollowUpTask({ record_id: id })
}

export function takeIntoMail(
  { id: record_id }: CrmRecord,
  address: string,
  { subject = '', text = '' }: AssistanceProposal,
) {
  const words = new URLSearchParams({ subject, body: text }).toString().replaceAll('+', '%20')
  openCompose({ record_id, mailto: `mailto:${encodeURIComponent(address)}?${words}` })
}
