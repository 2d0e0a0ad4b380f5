import type { Records } from '#common/core/records.ts'
import { recordKindLabel } from '#common/crm/records/recordLabels.ts'
import { sectionOfRecord } from '#common/crm/records/records.ts'
import { QUOTE } from '#common/inbox/quotes.ts'
import type { Changing, Followed } from '#server/core/feature.ts'
import { listCrmPeople } from '#server/crm/foundation/shared/access/crmPeople.ts'
import { textIn } from '#server/crm/records/page/copy.ts'
import { inEachLanguage, notify } from '#server/notifications/shared/notify.ts'

type People = Partial<Pick<Records['CrmRecord'], 'owner_email' | 'reader_emails' | 'editor_emails' | 'team_id'>>

const namedIn = ({ owner_email = '', reader_emails, editor_emails }: People) => [
  owner_email,
  ...(reader_emails ?? []),
  ...(editor_emails ?? []),
]

/** Whoever gets a record from somebody else, or is let into it, hears of it. */
export async function tellNewPeople(changes: Followed<'CrmRecord'>[], c: Changing) {
  if (c.caller.cause?.isQuiet) return
  const told = changes.filter(
    ({ action, changed: { owner_email, team_id, reader_emails, editor_emails } }) =>
      action === 'created' || (action === 'updated' && !!(owner_email ?? team_id ?? reader_emails ?? editor_emails)),
  )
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
    const news = [
      { to: [record.owner_email].filter(email => email !== author && email !== before.owner_email), type: 'ASSIGNED' },
      {
        to: [...namedIn(record), ...(team?.member_emails ?? [])].filter(email => !known.includes(email)),
        type: 'SHARED',
      },
    ] as const
    if (!news.some(({ to }) => to.length)) continue

    const people = await listCrmPeople(c, [author, ...news.flatMap(({ to }) => to)])
    const actor = people.find(({ email }) => email === author)?.full_name || author
    for (const { to, type } of news) {
      const accounts = people.filter(({ email }) => to.includes(email))
      if (!accounts.length) continue
      await c.start(notify, {
        to: accounts.map(person => person.id),
        event: 'assignments',
        type: `CRM_RECORD_${type}`,
        title: inEachLanguage(language => recordKindLabel(record.kind, language)),
        message: inEachLanguage(language =>
          textIn(language)(
            type === 'ASSIGNED' ? '{0} handed this to you: {1}' : '{0} let you in here: {1}',
            actor,
            QUOTE,
          ),
        ),
        quoted: { entity: 'CrmRecord', id },
        url: `/CRM?section=${sectionOfRecord(record.kind)}&record=${id}`,
        workspace: record.workspace_id ?? undefined,
        actor: author,
        group: `CrmRecord ${id}`,
      })
    }
  }
}
