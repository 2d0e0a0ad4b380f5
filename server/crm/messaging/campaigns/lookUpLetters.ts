import { groupBy } from '#common/core/groupBy.ts'
import { job } from '#server/core/jobs/jobs.ts'
import { systemOf } from '#server/core/reach/callers.ts'
import { report } from '#server/core/report.ts'
import { countRecipients, noteChecked, takeUnchecked } from '#server/crm/messaging/campaigns/queries.ts'
import { campaignChannel, type Stores } from '#server/crm/messaging/campaigns/shared/offerCampaignChannel.ts'
import { noteState } from '#server/crm/messaging/shared/noteState.ts'

/** Each minute, and the next time only when this has ended. */
export const lookUpLetters = job('lookUpCampaigns', { everyMinutes: 1, mostAtOnce: 1 })

const TOGETHER = 400
const MOST_MS = 50_000

interface Unchecked {
  run: string
  home: string
  nr: number
  external: string | null
}

/** Asks what has become of some messages of a run, and notes that wherever they stand. */
export async function lookUp(sent: readonly Unchecked[], { change }: Stores) {
  const { run: run_id, home } = sent[0]!
  const found = await change(async system => {
    const c = system.systemIn(home)
    const [run] = await c.list('CrmCampaignRun', { query: { id: run_id } })
    return run && { run, campaign: await c.get('CrmCampaign', run.campaign_id) }
  })
  const ask = found && campaignChannel(found.campaign.channel).lookUp
  if (!ask) return
  const external_ids = sent.flatMap(({ external }) => external ?? [])
  const receipts = await ask({ run: found.run, external_ids }, { change })
  await change(async system => {
    const c = system.as(systemOf(home))
    const checked = sent.map(({ nr, external }) => ({ nr, ...receipts.get(external ?? '') }))
    const news = await noteChecked(c.queries, run_id, checked)
    for (const { message, state, problem } of news)
      if (message)
        await noteState(c, { workspace: home, message_id: message }, state!, { problem: problem ?? undefined })
    if (news.length) await c.asSystem.update('CrmCampaignRun', run_id, await countRecipients(c.queries, run_id))
  })
}

/** A provider does not say by himself what has become of a message. */
export async function lookUpAll(_: object, work: Stores) {
  const end = Date.now() + MOST_MS
  while (Date.now() < end) {
    const unchecked = await work.change(c => takeUnchecked(c.queries, TOGETHER))
    for (const sent of groupBy(unchecked, ({ run }) => run).values())
      await lookUp(sent, work).catch((error: unknown) =>
        report('What has become of the messages of a campaign could not be looked up:', error),
      )
    if (unchecked.length < TOGETHER) return
  }
}
