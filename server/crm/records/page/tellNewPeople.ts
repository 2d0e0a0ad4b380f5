import type { Records } from '#common/core/records.ts'
import { recordKindLabel } from '#common/crm/records/recordLabels.ts'
import { sectionOfRecord } from '#common/crm/records/records.ts'
import type { Changing, Followed } from '#server/core/feature.ts'
import { findNamed, openColleagues } from '#server/core/reach/colleagues.ts'
import { tellOfAccess } from '#server/crm/foundation/shared/access/tellOfAccess.ts'
import { inEachLanguage } from '#server/notifications/shared/notify.ts'

type People = Partial<Pick<Records['CrmRecord'], 'owner_email' | 'reader_emails' | 'editor_emails' | 'team_id'>>

const namedIn = ({ owner_email = '', reader_emails, editor_emails }: People) => [
  owner_email,
  ...(reader_emails ?? []),
  ...(editor_emails ?? []),
]

/** Those of this workspace, or of a partner. */
async function findColleagues({ caller: { workspace }, queries }: Changing, emails: ReadonlySet<string>) {
  const found = new Set<string>()
  for (const email of emails)
    if ((await findNamed(queries, workspace, email)) ?? (await (await openColleagues(queries, workspace)).find(email)))
      found.add(email)
  return found
}

/** Whoever gets a record from a colleague, or is let into it, hears of it. What a customer has opened is told as their message. */
export async function tellNewPeople(changes: Followed<'CrmRecord'>[], c: Changing) {
  if (c.caller.cause?.isQuiet) return
  const followed = changes.filter(
    ({ action, changed: { owner_email, team_id, reader_emails, editor_emails } }) =>
      action === 'created' || (action === 'updated' && !!(owner_email ?? team_id ?? reader_emails ?? editor_emails)),
  )
  const colleagues = await findColleagues(c, new Set(followed.map(({ author }) => author)))
  const told = followed.filter(({ author }) => colleagues.has(author))
  if (!told.length) return
  const ids = told.map(({ id }) => id)
  const records = await c.asSystem.list('CrmRecord', { query: { id: ids }, limit: ids.length })
  for (const { id, action, author, changed } of told) {
    const { owner_email, team_id, reader_emails, editor_emails } = changed
    const record = records.find(each => each.id === id)
    if (!record) continue
    const were = Object.entries({ owner_email, team_id, reader_emails, editor_emails })
    const before: People =
      action === 'created'
        ? {}
        : {
            ...record,
            ...Object.fromEntries(were.flatMap(([field, change]) => (change ? [[field, change.from]] : []))),
          }
    const isNewTeam = !!record.team_id && record.team_id !== before.team_id
    const [team] = isNewTeam ? await c.asSystem.list('Team', { query: { id: record.team_id } }) : []
    const known = [author, record.owner_email, ...namedIn(before)]
    const { kind } = record
    const section = `/CRM?section=${sectionOfRecord(kind)}`
    const people = {
      author,
      owners: [record.owner_email].filter(email => email !== before.owner_email),
      guests: [...namedIn(record), ...(team?.member_emails ?? [])].filter(email => !known.includes(email)),
    }
    await tellOfAccess(c, people, {
      title: inEachLanguage(language => recordKindLabel(kind, language)),
      quoted: { entity: 'CrmRecord', id },
      url: `${section}&record=${id}`,
      workspace: record.workspace_id ?? undefined,
      // Whoever adds a hundred leads for a colleague fills no list with them.
      ...(kind === 'LEAD' && action === 'created'
        ? { group: `CrmRecord new LEAD ${author}`, urlOfAll: section }
        : { group: `CrmRecord ${id}` }),
    })
  }
}
