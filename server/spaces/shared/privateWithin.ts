import { normalizeEmails } from '#common/access/principals.ts'
import { formatDate } from '#common/core/text/dates.ts'
import { shorten } from '#common/core/text/plainText.ts'
import { retentionDays } from '#common/trash/retention.ts'
import { findPeople } from '#server/core/accounts/accounts.ts'
import type { Changing, Followed, Reading } from '#server/core/feature.ts'
import { openColleagues } from '#server/core/reach/colleagues.ts'
import { mayReach } from '#server/core/records/belonging.ts'
import { settleForAll } from '#server/inbox/shared/settleForAll.ts'
import { inEachLanguage, notify } from '#server/notifications/shared/notify.ts'
import { textIn } from '#server/spaces/copy.ts'
import { findWithin, type Within } from '#server/spaces/queries.ts'

const all = { limit: 10_000 }

/** Lists go by a private folder around them. */
function findPrivate(within: Within[]) {
  const byId = new Map(within.map(each => [each.id, each]))
  return within.flatMap(item => {
    const around = item.kind === 'List' ? byId.get(item.parent ?? '') : undefined
    const decisive = [item, ...(around ? [around] : [])].filter(({ isPrivate }) => isPrivate)
    return item.kind !== 'Folder' && decisive.length ? [{ item, decisive }] : []
  })
}

/** How much goes with a place or folder that whoever deletes it does not see. */
export async function countClosed({ queries, caller }: Pick<Reading, 'queries' | 'caller'>, place: string) {
  const closed = (await findWithin(queries, place)).filter(item => !mayReach(caller, item, 'VIEW'))
  const lists = closed.filter(({ kind }) => kind === 'List').length
  const documents = closed.filter(({ kind, isPrivate }) => isPrivate && !['List', 'Folder'].includes(kind)).length
  return { lists, documents }
}

const newsOf = (deleted: string) => `deleted ${deleted}`

/** What is back is not said to be deleted any more. */
export async function takeBackNews(changes: Followed<'TrashItem'>[], c: Changing) {
  for (const { isRestored, changed } of changes) {
    const { original_id, title } = changed
    if (!isRestored || !original_id?.from) continue
    const message = inEachLanguage(language =>
      textIn(language)('“{0}” is back, with all that was in it.', title?.from ?? ''),
    )
    await settleForAll(c, [newsOf(original_id.from)], message)
  }
}

/** Tells those whose private lists and documents go with a place or folder: they can not bring them back themselves. */
export async function tellOwners(c: Changing, { id, name: place }: { id: string; name: string }) {
  const closed = findPrivate(await findWithin(c.queries, id))
  if (!closed.length) return
  const { email, workspace } = c.caller
  const ids = closed.flatMap(({ decisive }) => decisive.map(each => each.id))
  const [{ find }, grants, teams, { trash_retention_days }, [actor]] = await Promise.all([
    openColleagues(c.queries, workspace),
    c.asSystem.list('EntityAccess', { query: { entity_id: ids }, ...all }),
    c.asSystem.list('Team', all),
    c.asSystem.get('Workspace', workspace),
    findPeople(c.queries, [email]),
  ])
  /** By account, what it loses. */
  const losses = new Map<string, Within[]>()
  const found = new Map<string, ReturnType<typeof find>>()
  for (const { item, decisive } of closed) {
    const given = grants.flatMap(({ entity_id, principal_id }) =>
      decisive.some(each => each.id === entity_id) ? principal_id : [],
    )
    const named = normalizeEmails([
      ...decisive.flatMap(({ author, members }) => [author, ...members]),
      ...item.members,
      ...given,
      ...teams.flatMap(team => (given.includes(team.id) ? team.member_emails : [])),
    ]).filter(each => each !== email)
    for (const each of named) {
      const person = await (found.get(each) ?? found.set(each, find(each)).get(each))
      if (person && mayReach(person, item, 'VIEW'))
        losses.set(person.account, [...(losses.get(person.account) ?? []), item])
    }
  }
  // Those who lose the same hear of it together.
  const notices = new Map<string, { to: string[]; lost: Within[] }>()
  for (const [account, lost] of losses) {
    const key = lost.map(item => item.id).join()
    notices.set(key, { lost, to: [...(notices.get(key)?.to ?? []), account] })
  }
  const until = Date.now() + retentionDays(trash_retention_days) * 86_400_000
  const actorName = actor?.full_name || email
  for (const { to, lost } of notices.values()) {
    const names = shorten(lost.map(({ name }) => name).join(', '), 200)
    const isList = lost.every(({ kind }) => kind === 'List')
    await c.start(notify, {
      to,
      event: 'assignments',
      type: isList ? 'LIST_DELETED' : 'DOCUMENT_DELETED',
      title: inEachLanguage(language => {
        const t = textIn(language)
        if (lost.length > 1) return t('Private items of yours were deleted: {0}', names)
        return isList
          ? t('Your private list “{0}” was deleted', names)
          : t('Your private item “{0}” was deleted', names)
      }),
      message: inEachLanguage(language =>
        textIn(language)(
          '{0} has deleted “{1}” with all that was in it. Until {2}, {0} can bring it back from Deleted items, and so can the admins.',
          actorName,
          place,
          formatDate(until, language),
        ),
      ),
      url: isList ? '/Spaces' : '/Documents',
      workspace,
      actor: email,
      group: newsOf(id),
    })
  }
}
