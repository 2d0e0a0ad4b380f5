import type { InputOf } from '#common/core/functions.ts'
import type { draftSupportGuidance } from '#common/support/staff/functions.ts'
import { readAccounts } from '#server/core/accounts/accounts.ts'
import type { Changing } from '#server/core/feature.ts'
import { escapeHtml } from '#server/core/outside/escapeHtml.ts'
import { PLATFORM } from '#server/core/platform.ts'
import type { Settings } from '#server/core/settings.ts'
import { textIn } from '#server/support/copy.ts'
import { notSettled } from '#server/support/errors.ts'
import { checkCase } from '#server/support/staff/reviewCase.ts'
import { withoutNames } from '#server/support/staff/withoutNames.ts'
import { amongStaff, listIdOf } from '#server/support/staffWorkspace.ts'

/** So many of the last answers say how it was settled. */
const ANSWERS = 5

/**
 * Writes down what was asked and answered, for staff to edit: without those who took part, and where only those read it who may open the
 * case too.
 */
export async function draftGuidance(
  { case_id, revision, language }: InputOf<typeof draftSupportGuidance>,
  c: Changing,
  settings: Settings,
) {
  const { record } = await checkCase(c, case_id, revision, settings)
  if (!record.resolved_at) throw notSettled()
  const desk = c.systemIn(PLATFORM)
  const query = { case_id, kind: 'SUPPORT_MESSAGE' as const }
  const [[question], answers, [workspace]] = await Promise.all([
    desk.list('SupportMessage', { query, sort: 'created_date', limit: 1 }),
    desk.list('SupportMessage', { query: { ...query, is_staff: true }, sort: '-created_date', limit: ANSWERS }),
    c.systemIn(record.customer_workspace_id).list('Workspace', { query: { id: record.customer_workspace_id } }),
  ])
  const people = await readAccounts(c.queries, [
    ...new Set([record.requester_id, ...answers.map(({ author_id }) => author_id)]),
  ])
  const names = [workspace?.name, ...people.flatMap(({ full_name, email }) => [full_name, email.split('@')[0]])]
  const hide = (text: string) => withoutNames(text, names.filter(name => !!name) as string[])
  const say = textIn(language)
  const paragraph = (text: string) => `<p>${escapeHtml(hide(text)).replaceAll('\n', '<br>')}</p>`
  const body_rich = [
    `<h2>${say('Question')}</h2>`,
    paragraph(question?.body ?? ''),
    `<h2>${say('Answer')}</h2>`,
    ...answers.toReversed().map(({ body }) => paragraph(body)),
  ].join('')

  const { asSystem } = amongStaff(c, settings)
  const place = { scope_type: 'LIST' as const, scope_id: listIdOf(settings, record.category), folder_id: null }
  const first = { title: hide(record.title), body_rich, revision: 1 }
  const doc = await asSystem.create('Doc', { ...place, ...first })
  await asSystem.create('DocRevision', { doc_id: doc.id, ...first })
  return { doc_id: doc.id, workspace_id: settings.STAFF_WORKSPACE }
}
