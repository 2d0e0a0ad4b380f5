import { normalizeEmails } from '#common/access/principals.ts'
import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import { formatDate } from '#common/core/text/dates.ts'
import type * as functions from '#common/spaces/functions.ts'
import { retentionDays } from '#common/trash/retention.ts'
import { findPeople } from '#server/core/accounts/accounts.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { openColleagues } from '#server/core/reach/colleagues.ts'
import { handOnFields } from '#server/fields/shared/handOnFields.ts'
import { inEachLanguage, notify } from '#server/notifications/shared/notify.ts'
import { textIn } from '#server/spaces/copy.ts'

type Place = InputOf<typeof functions.deletePlace>

const all = { limit: 10_000 }
const holders = { Space: 'space_id', Folder: 'folder_id', List: 'id' } as const

const listsIn = ({ asSystem }: Pick<Reading, 'asSystem'>, { kind, id }: Place) =>
  asSystem.list('List', { query: { [holders[kind]]: id }, ...all })

/** How many lists go with a place that whoever deletes it does not see. */
export const countHiddenLists = async (place: Place, c: Reading) =>
  (await listsIn(c, place)).filter(({ id }) => !c.caller.reach.has(id)).length

export async function deletePlace(place: Place, c: Changing) {
  const { kind, id } = place
  const lists = await listsIn(c, place)
  await handOnFields(c, lists)
  const { name } = await c.get(kind, id)
  if (kind !== 'List') await tellOwners(c, name, lists)
  await c.remove(kind, id)
  return { id }
}

/** Tells those whose private lists go with a place: they can not bring them back themselves. */
async function tellOwners(c: Changing, place: string, lists: RecordOf<'List'>[]) {
  const { email, workspace } = c.caller
  const folders = await c.asSystem.list('Folder', {
    query: { id: lists.flatMap(list => list.folder_id ?? []) },
    ...all,
  })
  /** Itself, or the folder around it. */
  const privateIn = (list: RecordOf<'List'>) =>
    [list, ...folders.filter(folder => folder.id === list.folder_id)].filter(each => each.is_private)
  const closed = lists.filter(list => privateIn(list).length)
  if (!closed.length) return
  const ids = closed.flatMap(privateIn).map(each => each.id)
  const [{ find }, grants, teams, { trash_retention_days }, [actor]] = await Promise.all([
    openColleagues(c.queries, workspace),
    c.asSystem.list('EntityAccess', { query: { entity_id: ids }, ...all }),
    c.asSystem.list('Team', all),
    c.asSystem.get('Workspace', workspace),
    findPeople(c.queries, [email]),
  ])
  const until = Date.now() + retentionDays(trash_retention_days) * 86_400_000
  const actorName = actor?.full_name || email
  for (const list of closed) {
    const around = privateIn(list)
    const given = grants.flatMap(({ entity_id, principal_id }) =>
      around.some(({ id }) => id === entity_id) ? principal_id : [],
    )
    const named = normalizeEmails([
      ...around.flatMap(each => [each.created_by, ...(each.member_emails ?? [])]),
      ...(list.direct_member_emails ?? []),
      ...given,
      ...teams.flatMap(team => (given.includes(team.id) ? team.member_emails : [])),
    ]).filter(each => each !== email)
    const people = await Promise.all(named.map(find))
    const to = people.flatMap(person => (person?.reach.has(list.id) ? person.account : []))
    if (!to.length) continue
    await c.start(notify, {
      to,
      event: 'assignments',
      type: 'LIST_DELETED',
      title: inEachLanguage(language => textIn(language)('Your private list “{0}” was deleted', list.name)),
      message: inEachLanguage(language =>
        textIn(language)(
          '{0} has deleted “{1}” with all that was in it. Until {2}, {0} can bring it back from Deleted items, and so can the admins.',
          actorName,
          place,
          formatDate(until, language),
        ),
      ),
      url: '/Spaces',
      workspace,
      actor: email,
    })
  }
}
