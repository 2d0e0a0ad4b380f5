import type { RecordOf } from '#common/core/records.ts'
import { smsSegments } from '#common/core/text/smsSegments.ts'
import type { TypedCampaign } from '#common/crm/messaging/campaigns/functions.ts'
import { isAboutRecord } from '#common/crm/messaging/templates/messageTemplateVariables.ts'
import { canReach } from '#common/usage/smsPanels.ts'
import { ConnectionError } from '#server/connections/shared/connections.ts'
import { ServiceError, UNPAID } from '#server/core/outside/askService.ts'
import type { Receipt } from '#server/core/outside/messageService.ts'
import { systemOf } from '#server/core/reach/callers.ts'
import type { Settings } from '#server/core/settings.ts'
import { lineClosed, lineDeaf, sourceGone, textAboutRecord } from '#server/crm/messaging/campaigns/errors.ts'
import {
  type CampaignReads,
  Held,
  offerCampaignChannel,
} from '#server/crm/messaging/campaigns/shared/offerCampaignChannel.ts'
import { isReceiving } from '#server/crm/messaging/panels/isReceiving.ts'
import { NotSent } from '#server/crm/messaging/shared/senders.ts'
import { withSmsPanel } from '#server/crm/messaging/shared/withSmsPanel.ts'
import { checkVariables } from '#server/crm/messaging/templates/checkVariables.ts'
import { openText } from '#server/crm/messaging/texts/openText.ts'
import { readReceipt } from '#server/crm/messaging/texts/readReceipt.ts'
import { giveBackText, spendTexts } from '#server/crm/messaging/texts/spendTexts.ts'

type Source = Omit<TypedCampaign, 'name' | 'segment_id' | 'channel'>

const findPanel = async ({ connection_id: id, sender_line }: Source, c: CampaignReads) => {
  const [panel] = await c.asSystem.list('SmsPanel', { query: { id } })
  const isOpen =
    panel?.enabled && panel.last_error !== 'REFUSED' && panel.allowedSenderLines.includes(sender_line ?? '')
  return isOpen ? panel : undefined
}

/** How many text messages are made for somebody: names of the same length take as many, so few are counted. */
function openCounting(write: (name: string) => string) {
  const known = new Map<string, number>()
  return (name: string) => {
    const { encoding, units } = smsSegments(name)
    const key = `${encoding} ${units}`
    const count = known.get(key) ?? smsSegments(write(name)).segments
    known.set(key, count)
    return count
  }
}

const MINUTE = 60_000
/** So many messages are looked up at the same time. */
const AT_ONCE = 8

export function offerSmsCampaigns(settings: Settings) {
  const placeOf = ({ connection_id: id, workspace_id }: RecordOf<'CrmCampaignRun'>) => ({
    id,
    workspace: workspace_id ?? '',
  })
  offerCampaignChannel('SMS', {
    consent: 'SMS',
    async open(campaign, c) {
      const [panel, text] = await Promise.all([
        findPanel(campaign, c),
        openText(campaign.template_version_id, c.caller.email, c),
      ])
      if (!panel) throw lineClosed()
      if (!text || text.purpose !== campaign.purpose) throw sourceGone()
      if (isAboutRecord(text.body)) throw textAboutRecord()
      checkVariables(text.body) // older templates can have some
      if (campaign.purpose === 'MARKETING' && !(await isReceiving(panel, campaign.sender_line!, c))) throw lineDeaf()
      return { canReach: key => canReach(panel.provider, key), partsOf: openCounting(text.write) }
    },
    async take(run, recipients, c) {
      const panel = await findPanel(run, c)
      const text = await openText(run.template_version_id, run.signer_email ?? run.principal_email ?? '', c)
      if (!panel || !text) return { letters: [], pause: 'CONNECTION_CHANGED' }
      if (run.purpose === 'MARKETING') {
        const receiving = await isReceiving(panel, run.sender_line!, c)
        if (!receiving) return { letters: [], pause: 'CONNECTION_CHANGED' }
        // Whoever has opted out meanwhile may stand in what has not been fetched yet.
        if (!receiving.isUpToDate) return { letters: [], until: new Date(Date.now() + MINUTE), awaitsTexts: true }
      }
      const bodies = recipients.map(({ name }) => text.write(name))
      const way = { channel_id: panel.id, line: run.sender_line!, purpose: run.purpose }
      const may = await spendTexts(way, bodies, c)
      const letters = bodies.slice(0, may).map(body => ({ body }))
      return may < bodies.length ? { letters, pause: 'CEILING' } : { letters }
    },
    async send({ run, recipient, letter }, work) {
      const sent = await withSmsPanel(work, settings, placeOf(run), (provider, key) =>
        provider.send({ key, line: run.sender_line! }, recipient.contact_key, letter.body),
      ).catch((error: unknown) => {
        if (error instanceof ServiceError && error.outcome === 'WRONG')
          return error.status === UNPAID ? new Held({ pause: 'CREDIT' }) : new NotSent({ said: error.said })
        if (error instanceof ConnectionError)
          return new Held(error.problem === 'UNAVAILABLE' ? {} : { pause: 'CONNECTION' })
        throw error
      })
      if (sent && !(sent instanceof Error)) return sent
      const way = { channel_id: run.connection_id, line: run.sender_line!, purpose: run.purpose }
      await work.change(c => giveBackText(way, letter.body, c.as(systemOf(run.workspace_id ?? ''))))
      throw sent ?? new Held({ pause: 'CONNECTION' })
    },
    async lookUp({ run, external_ids }, work) {
      const known = new Map<string, Receipt>()
      const left = [...external_ids]
      await withSmsPanel(work, settings, placeOf(run), async (provider, key) => {
        const askInTurn = async () => {
          for (let id = left.pop(); id; id = left.pop()) {
            const receipt = await readReceipt(provider, key, id)
            if (receipt) known.set(id, receipt)
          }
        }
        await Promise.all(Array.from({ length: AT_ONCE }, askInTurn))
      })
      return known
    },
  })
}
