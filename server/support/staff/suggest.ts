import { supportStatusOf } from '#common/support/codes.ts'
import { suggestReply } from '#common/support/staff/suggestReply.ts'
import type { SupportSuggestion } from '#common/support/staff/work.ts'
import { readAccount } from '#server/core/accounts/accounts.ts'
import { stale } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { PLATFORM } from '#server/core/platform.ts'
import type { Settings } from '#server/core/settings.ts'
import { readTasks, revisionOf } from '#server/support/describeCase.ts'
import { openCaseAsStaff } from '#server/support/openCase.ts'
import { readStaff } from '#server/support/readCase.ts'
import { changeCase } from '#server/support/staff/changeCase.ts'
import { teamsFor } from '#server/support/staffWorkspace.ts'
import { writeMessage } from '#server/support/writeMessage.ts'

type Asking = Pick<Reading, 'caller' | 'queries' | 'origin' | 'systemIn'>

/** So many messages of the customer say what it is about. */
const latest = 5

async function readKnown(c: Asking, incident_id: string | null | undefined) {
  const desk = c.systemIn(PLATFORM)
  const [[stored], incidents] = await Promise.all([
    desk.list('SupportReplyTemplates', { limit: 1 }),
    desk.list('ServiceIncident', { query: incident_id ? { id: incident_id } : { status: ['open', 'investigating'] } }),
  ])
  const revisions = [stored, ...incidents].map(record => record?.record_revision ?? '')
  return { templates: stored?.items ?? [], incidents, revision: revisions.toSorted().join().slice(0, 2000) }
}

export async function suggest(c: Asking, case_id: string, settings: Settings): Promise<SupportSuggestion> {
  const { record } = await openCaseAsStaff(c, case_id, settings)
  const [{ task, workflow, priority }, messages, known, { language_preference }, people] = await Promise.all([
    readTasks(c, [record], settings).then(taskOf => taskOf(record)),
    c.systemIn(PLATFORM).list('SupportMessage', {
      query: { case_id, kind: 'SUPPORT_MESSAGE', is_staff: false },
      sort: '-created_date',
      limit: latest,
    }),
    readKnown(c, record.incident_id),
    readAccount(c.queries, record.requester_id),
    readStaff(c, teamsFor(record.category), settings),
  ])
  const question = [record.title, ...messages.map(({ body }) => body)].join('\n')
  const { reply, template, incident } = suggestReply(question, record.category, language_preference ?? 'en', {
    ...known,
    isLinked: !!record.incident_id,
  })
  const asksBack = /[?؟]\s*$/.test(reply)
  const waiting = workflow.find(stage => supportStatusOf(stage) === 'WAITING_CUSTOMER')?.value
  const responder = people.find(({ email }) => email === task?.assignee_email)
  const own = people.find(({ id }) => id === c.caller.account)
  return {
    revision: revisionOf(record, task),
    settings_revision: known.revision,
    reply,
    as_team: false,
    assigned_to: (responder ?? own)?.id ?? null,
    stage: (asksBack && waiting) || (task?.status ?? ''),
    priority,
    knowledge_sources: [
      'conversation',
      ...(template ? [template.id] : []),
      ...(incident ? [`service-update:${incident.id}`] : []),
    ],
    sources: template ? [{ id: template.id, title: template.name }] : [],
  }
}

/** Does what was suggested, as far as staff have left it so. */
export async function applySuggestion(
  c: Changing,
  { case_id, ...suggestion }: Omit<SupportSuggestion, 'sources'> & { case_id: string },
  settings: Settings,
) {
  const { revision, settings_revision, reply, as_team, assigned_to, stage, priority } = suggestion
  const { record } = await openCaseAsStaff(c, case_id, settings)
  if ((await readKnown(c, record.incident_id)).revision !== settings_revision) throw stale()
  await changeCase(c, { case_id, revision, assigned_to, stage, priority }, settings)
  return writeMessage(c, { case_id, body: reply, as_team }, settings)
}
