import { groupBy } from '#common/core/groupBy.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Changing, Followed } from '#server/core/feature.ts'
import { job, type Working } from '#server/core/jobs/jobs.ts'
import { systemOf } from '#server/core/reach/callers.ts'
import { optOutByLink } from '#server/crm/consent/shared/optOutByLink.ts'
import { isEmailOptOut, isOptOut } from '#server/crm/consent/shared/optOutByText.ts'
import { countRecipients, findRecipients } from '#server/crm/messaging/campaigns/queries.ts'
import { placeIn } from '#server/crm/messaging/email-campaigns/messageIds.ts'
import { optOutReader } from '#server/crm/messaging/email-campaigns/optOut.ts'
import { noteBack } from '#server/crm/messaging/email-campaigns/queries.ts'
import { withoutQuote } from '#server/email/shared/withoutQuote.worker.ts'

interface Answer {
  workspace: string
  mail_id: string
  /** Which mail of a campaign it answers. */
  run_id?: string
  nr?: number
}

/** Looks whether somebody has answered that they want no more, and nothing else. */
export const readAnswer = job<Answer>('readCampaignAnswer', { about: 'mail_id', mostAtOnce: 4 })

/** Before it stands at most a greeting. */
const mayOptOut = (text: string) => text.split(' ', 5).some(isOptOut)
/** What the button of a mail program writes says all in its subject. */
const wordsOf = ({ subject, text }: RecordOf<'RetrievedMessage'>['parsed']) => text.trim() || subject

/** What comes back for emails of campaigns is noted with their readers: answers, and what mail servers report. */
export async function followAnswers(changes: Followed<'RetrievedMessage'>[], c: Changing) {
  const added = changes.filter(({ action }) => action === 'created')
  for (const [home, part] of groupBy(added, ({ workspaceId }) => workspaceId)) {
    const inside = c.as(systemOf(home))
    const ids = part.map(({ id }) => id)
    const mails = await inside.list('RetrievedMessage', { query: { id: ids }, projection: 'row', limit: ids.length })
    const runs = new Set<string>()
    for (const { id: mail_id, parsed, created_date } of mails) {
      const named = [parsed.inReplyTo ?? '', ...parsed.references.toReversed()]
      const place = named.map(placeIn).find(Boolean)
      if (!place) {
        if (mayOptOut(wordsOf(parsed))) await c.start(readAnswer, { workspace: home, mail_id })
        continue
      }
      const reported = parsed.reports?.at(-1)?.action
      if (parsed.isAutomatic && !reported) continue
      if (!reported && mayOptOut(parsed.text)) {
        await c.start(readAnswer, { workspace: home, mail_id, ...place })
        continue
      }
      const back = reported ? { reported } : { answered: created_date }
      if ((await noteBack(c.queries, { home, ...place }, back)).length) runs.add(place.run_id)
    }
    for (const run of runs) await inside.update('CrmCampaignRun', run, await countRecipients(c.queries, run))
  }
}

/** Anybody can say that an answer is from them: it counts for whoever got the mail that it names. */
export async function takeAnswer({ workspace, mail_id, run_id, nr }: Answer, { change, whose }: Working) {
  const mail = await change(c => c.systemIn(workspace).get('RetrievedMessage', mail_id))
  const words = await withoutQuote(whose, mail.searchText || wordsOf(mail.parsed))
  await change(async system => {
    const c = system.as(systemOf(workspace))
    if (!run_id || nr === undefined) return optOutSender(mail, words, c)
    const [run] = await c.list('CrmCampaignRun', { query: { id: run_id } })
    if (!run) return
    if (isEmailOptOut(words)) {
      const [reader] = await findRecipients(c.queries, run_id, { ids: [nr], limit: 1 })
      await optOutReader(c, reader, words)
    } else if ((await noteBack(c.queries, { home: workspace, run_id, nr }, { answered: mail.created_date })).length)
      await c.update('CrmCampaignRun', run_id, await countRecipients(c.queries, run_id))
  })
}

/** Marketing comes from people and rules too: whoever answers that gets no more either, if they had agreed to it. */
async function optOutSender({ parsed }: RecordOf<'RetrievedMessage'>, words: string, c: Changing) {
  const contact_key = parsed.from[0]?.address.toLowerCase()
  if (!contact_key || !isEmailOptOut(words)) return
  const query = { contact_key, channel: 'EMAIL', purpose: 'MARKETING', status: 'OPTED_IN' } as const
  const [agreed] = await c.list('CrmConsent', { query, limit: 1 })
  if (agreed) await optOutByLink(c, { contact_key, evidence: words.trim() })
}
