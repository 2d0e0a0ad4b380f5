import { QUOTE } from '#common/inbox/quotes.ts'
import type { Changing } from '#server/core/feature.ts'
import { textIn } from '#server/crm/foundation/copy.ts'
import { listCrmPeople } from '#server/crm/foundation/shared/access/crmPeople.ts'
import { inEachLanguage, notify, type Telling } from '#server/notifications/shared/notify.ts'

interface NewPeople {
  /** Who has done it, by e-mail as all of them. */
  author: string
  /** Who looks after it from now on. */
  owners?: readonly string[]
  /** Who may open it from now on. */
  guests?: readonly string[]
}

/** Tells people that somebody has handed them something of the CRM, or let them in. `name`: what is called so, if nothing is quoted. `count`: of how many at once. */
export async function tellOfAccess(
  c: Changing,
  { author, owners = [], guests = [] }: NewPeople,
  {
    name = QUOTE,
    count,
    ...about
  }: Pick<Telling, 'title' | 'url' | 'quoted' | 'workspace' | 'group' | 'urlOfAll'> & { name?: string; count?: number },
) {
  const news = [
    { to: owners.filter(email => email !== author), type: 'CRM_RECORD_ASSIGNED' },
    { to: guests.filter(email => email !== author), type: 'CRM_RECORD_SHARED' },
  ] as const
  if (!news.some(({ to }) => to.length)) return
  const people = await listCrmPeople(c, [author, ...news.flatMap(({ to }) => to)])
  const actor = people.find(({ email }) => email === author)?.full_name || author
  for (const { to, type } of news) {
    const accounts = people.filter(({ email }) => to.includes(email))
    if (!accounts.length) continue
    await c.start(notify, {
      ...about,
      to: accounts.map(person => person.id),
      event: 'assignments',
      type,
      message: inEachLanguage(language => {
        const t = textIn(language)
        if (type === 'CRM_RECORD_ASSIGNED')
          return count
            ? t('{0} handed {1} of these to you', actor, count)
            : t('{0} handed this to you: {1}', actor, name)
        return count ? t('{0} let you into {1} of these', actor, count) : t('{0} let you in here: {1}', actor, name)
      }),
      actor: author,
    })
  }
}
