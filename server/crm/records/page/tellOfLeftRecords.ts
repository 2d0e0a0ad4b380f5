import { pickLanguageText } from '#common/core/text/language.ts'
import { formatNumber } from '#common/core/text/numbers.ts'
import { titleOfCrmSection } from '#common/crm/foundation/sections.ts'
import type { RecordStatus } from '#common/crm/records/recordLabels.ts'
import { SECTION_RECORD_KINDS } from '#common/crm/records/records.ts'
import { findPeople } from '#server/core/accounts/accounts.ts'
import type { Follower } from '#server/core/feature.ts'
import { listCrmManagers } from '#server/crm/foundation/shared/access/crmPeople.ts'
import { textIn } from '#server/crm/records/page/copy.ts'
import { inEachLanguage, notify } from '#server/notifications/shared/notify.ts'

const allSections = Object.keys(SECTION_RECORD_KINDS) as (keyof typeof SECTION_RECORD_KINDS)[]

/** Nobody has to look after these any more. */
const over: RecordStatus[] = [
  'WON',
  'LOST',
  'RESOLVED',
  'CLOSED',
  'CONVERTED',
  'DISQUALIFIED',
  'ACCEPTED',
  'DECLINED',
  'EXPIRED',
  'VOIDED',
]

/** Whoever takes somebody out of the workspace learns what these had still to do for customers, and hands that on. */
export const tellOfLeftRecords: Follower<'WorkspaceMembership'> = async (changes, c) => {
  for (const { id, workspaceId: workspace, action, changed } of changes) {
    if (action !== 'updated' || !changed.status) continue
    const inside = c.systemIn(workspace)
    const [left] = await inside.list('WorkspaceMembership', { query: { id, status: 'deactivated' }, limit: 1 })
    if (!left) continue
    const { user_email: owner_email } = left
    const counts = await inside.count('CrmRecord', 'kind', {
      query: { owner_email, archived_at: null },
      where: [{ field: 'status', texts: over, isNot: true }],
    })
    const sections = allSections.filter(section => counts[SECTION_RECORD_KINDS[section]])
    if (!sections.length) continue
    const managers = await listCrmManagers(c.queries, workspace)
    const remover = managers.filter(({ id }) => id === c.caller.account)
    const to = (remover.length ? remover : managers).map(person => person.id)
    if (!to.length) continue
    const [person] = await findPeople(c.queries, [owner_email])
    const name = person?.full_name || owner_email
    await c.start(notify, {
      to,
      event: 'approvals',
      type: 'CRM_RECORDS_LEFT',
      title: inEachLanguage(language => textIn(language)('Nobody looks after what {0} had to do for customers', name)),
      message: inEachLanguage(language => {
        const numbers = sections.map(section =>
          [
            pickLanguageText(language, ...titleOfCrmSection(section)),
            formatNumber(counts[SECTION_RECORD_KINDS[section]]!, language),
          ].join(': '),
        )
        return textIn(language)('Hand it on to a colleague. {0}', numbers.join(' · '))
      }),
      url: `/CRM?section=${sections[0]!}&owner=${encodeURIComponent(owner_email)}`,
      workspace,
    })
  }
}
