import { groupBy } from '#common/core/groupBy.ts'
import type { Changing, Followed } from '#server/core/feature.ts'
import { systemOf } from '#server/core/reach/callers.ts'
import { placeIn } from '#server/crm/messaging/email-campaigns/messageIds.ts'
import { noteBack } from '#server/crm/messaging/email-campaigns/queries.ts'

/** What comes back for emails of campaigns is noted with their readers: answers, and what mail servers report. */
export async function followAnswers(changes: Followed<'RetrievedMessage'>[], c: Changing) {
  const added = changes.filter(({ action }) => action === 'created')
  for (const [home, part] of groupBy(added, ({ workspaceId }) => workspaceId)) {
    const inside = c.as(systemOf(home))
    const ids = part.map(({ id }) => id)
    const mails = await inside.list('RetrievedMessage', { query: { id: ids }, projection: 'row', limit: ids.length })
    const runs = new Set<string>()
    for (const { parsed, created_date } of mails) {
      const named = [parsed.inReplyTo ?? '', ...parsed.references.toReversed()]
      const place = named.map(placeIn).find(Boolean)
      if (!place) continue
      const reported = parsed.reports?.at(-1)?.action
      if (parsed.isAutomatic && !reported) continue
      const back = reported ? { reported } : { answered: created_date }
      if ((await noteBack(c.queries, { home, ...place }, back)).length) runs.add(place.run_id)
    }
    for (const run of runs) await inside.renew('CrmCampaignRun', run)
  }
}
