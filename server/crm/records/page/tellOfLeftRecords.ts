import { hasPermission } from '#common/access/permissions.ts'
import { standingOf } from '#common/access/standing.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import { formatNumber } from '#common/core/text/numbers.ts'
import { titleOfCrmSection } from '#common/crm/foundation/sections.ts'
import { OVER_STATUSES } from '#common/crm/records/recordLabels.ts'
import { SECTION_RECORD_KINDS } from '#common/crm/records/records.ts'
import { findPeople } from '#server/core/accounts/accounts.ts'
import type { Changing, Follower } from '#server/core/feature.ts'
import { beforeChange, findFormer, findLeavers, findRegraded } from '#server/core/reach/findLeavers.ts'
import type { Member } from '#server/core/reach/listMembers.ts'
import { listCrmManagers, listCrmPeople } from '#server/crm/foundation/shared/access/crmPeople.ts'
import { textIn } from '#server/crm/records/page/copy.ts'
import { inEachLanguage, notify } from '#server/notifications/shared/notify.ts'

const allSections = Object.keys(SECTION_RECORD_KINDS) as (keyof typeof SECTION_RECORD_KINDS)[]

/** Whoever takes somebody out of the workspace, or out of the CRM, learns what these had still to do for customers, and hands that on. */
export const tellOfLeftRecords: Follower<'WorkspaceMembership'> = async (changes, c) => {
  const users: string[] = []
  for (const { id, user_email } of [...(await findLeavers(changes, c)), ...(await findRegraded(changes, c))]) {
    const before = await findFormer(
      changes.find(change => change.id === id)!,
      c,
    )
    if (before && hasPermission(before.permissions, 'crm.access')) users.push(user_email)
  }
  await tellOfLost(users, c)
}

/** The same for all who lose the CRM because their role does. */
export const tellOfLostRole: Follower<'Role'> = async (changes, c) => {
  const id = changes.flatMap(({ id, changed }) => (changed.preset || changed.permissions ? id : []))
  if (!id.length) return
  const workspace = await c.asSystem.get('Workspace', c.caller.workspace)
  const users: string[] = []
  for (const now of await c.asSystem.list('Role', { query: { id }, limit: id.length })) {
    const role = beforeChange(now, changes.find(change => change.id === now.id)?.changed)
    const query = { role_id: role.id, status: 'active' } as const
    for (const membership of await c.asSystem.list('WorkspaceMembership', { query, limit: 5000 })) {
      const before = standingOf({ workspace, membership, role })
      if (before && hasPermission(before.permissions, 'crm.access')) users.push(membership.user_email)
    }
  }
  await tellOfLost(users, c)
}

/** The same for whoever has given the workspace back: as its owner they used the CRM. */
export const tellOfFormerOwner: Follower<'Workspace'> = (changes, c) =>
  tellOfLost(
    changes.flatMap(({ changed }) => changed.owner_email?.from ?? []),
    c,
  )

/** `users`: who used the CRM before. All of them are looked up at once: a role may have many people, and most changes leave them the CRM. */
async function tellOfLost(users: readonly string[], c: Changing) {
  if (!users.length) return
  const still = new Set((await listCrmPeople(c, users)).map(({ email }) => email))
  const lost = users.filter(email => !still.has(email))
  if (!lost.length) return
  const managers = await listCrmManagers(c.queries, c.caller.workspace)
  for (const email of lost) await tellIfLeft(email, managers, c)
}

async function tellIfLeft(owner_email: string, managers: readonly Member[], c: Changing) {
  const [counts, customers] = await Promise.all([
    c.asSystem.count('CrmRecord', 'kind', {
      query: { owner_email, archived_at: null },
      where: [{ field: 'status', texts: OVER_STATUSES, isNot: true }],
    }),
    c.asSystem.count('CrmCustomer', 'owner_email', { query: { owner_email, canonical_id: null, archived_at: null } }),
  ])
  const lists = [
    ...allSections.map(section => [section, counts[SECTION_RECORD_KINDS[section]]] as const),
    ['phonebook', customers[owner_email]] as const,
  ].flatMap(([section, count]) => (count ? [{ section, count }] : []))
  if (!lists.length) return
  const remover = managers.filter(({ id }) => id === c.caller.account)
  const [person] = await findPeople(c.queries, [owner_email])
  const name = person?.full_name || owner_email
  // Each leads to all that it names.
  for (const { section, count } of lists)
    await c.start(notify, {
      to: (remover.length ? remover : managers).map(({ id }) => id),
      event: 'approvals',
      type: 'CRM_RECORDS_LEFT',
      title: inEachLanguage(language => textIn(language)('Nobody looks after what {0} had to do for customers', name)),
      message: inEachLanguage(language => {
        const title = pickLanguageText(language, ...titleOfCrmSection(section))
        return textIn(language)('Hand it on to a colleague. {0}', `${title}: ${formatNumber(count, language)}`)
      }),
      url: `/CRM?section=${section}&owner=${encodeURIComponent(owner_email)}`,
      workspace: c.caller.workspace,
    })
}
