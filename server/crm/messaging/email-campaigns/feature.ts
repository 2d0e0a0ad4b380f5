import { z } from 'zod'
import type { Patch } from '#common/core/records.ts'
import * as functions from '#common/crm/messaging/email-campaigns/functions.ts'
import { on } from '#server/core/access.ts'
import { Answer } from '#server/core/door/answer.ts'
import { type Changing, feature } from '#server/core/feature.ts'
import { id, revision } from '#server/core/inputs.ts'
import { correctRun } from '#server/crm/messaging/campaigns/correctRun.ts'
import { dropReviews } from '#server/crm/messaging/campaigns/reviewAudience.ts'
import { onlyByEmail } from '#server/crm/messaging/email-campaigns/errors.ts'
import { followAnswers, readAnswer, takeAnswer } from '#server/crm/messaging/email-campaigns/followAnswers.ts'
import { growth } from '#server/crm/messaging/email-campaigns/growth.ts'
import { checkExperiment, offerEmailCampaigns } from '#server/crm/messaging/email-campaigns/offerEmailCampaigns.ts'
import { OPT_OUT, optOutOfCampaigns, readOptOut } from '#server/crm/messaging/email-campaigns/optOut.ts'
import { countVariants } from '#server/crm/messaging/email-campaigns/queries.ts'
import { byLink } from '#server/sharing/shared/publicLinks.ts'

/** What campaigns by email have beyond others: two texts that are tried out, a brand, and a link that opts out. */
export default feature(functions, f => {
  offerEmailCampaigns(f.settings)
  f.follow('RetrievedMessage', followAnswers)
  f.job(readAnswer, takeAnswer)

  const ofCampaign = { campaign_id: id, revision }
  const access = on('CrmCampaign', 'campaign_id', 'EDIT')
  const save = async (
    { campaign_id, revision }: { campaign_id: string; revision?: string },
    patch: Pick<Patch<'CrmCampaign'>, 'brand' | 'experiment'>,
    c: Changing,
  ) => {
    const campaign = await c.get('CrmCampaign', campaign_id)
    if (campaign.channel !== 'EMAIL') throw onlyByEmail()
    if (patch.experiment) await checkExperiment(patch.experiment, campaign, c)
    const saved = await c.asSystem.update('CrmCampaign', campaign_id, before => correctRun(before, patch, c), revision)
    await dropReviews(c, saved)
    return saved
  }
  f.function(
    'saveCampaignExperiment',
    { input: { ...ofCampaign, experiment: growth.experiment }, access, once: 'CAMPAIGN_EXPERIMENT' },
    ({ experiment, ...of }, c) => save(of, { experiment }, c),
  )
  f.function(
    'saveCampaignBrand',
    { input: { ...ofCampaign, brand: growth.brand }, access, once: 'CAMPAIGN_BRAND' },
    ({ brand, ...of }, c) => save(of, { brand }, c),
  )
  f.function(
    'compareVariants',
    { input: { run_id: id }, access: on('CrmCampaignRun', 'run_id', 'VIEW') },
    ({ run_id }, c) => countVariants(c.queries, run_id),
  )

  const link = { token: z.string().max(200) }
  const holds = byLink(OPT_OUT)
  f.function('readOptOut', { input: link, access: holds }, readOptOut)
  f.function('optOutOfCampaigns', { input: link, access: holds }, optOutOfCampaigns)
  // What a mail names as its way out: some mail programs ask there by themselves, and others lead people to it.
  const route = '/crm/opt-out/:token'
  f.path(`POST ${route}`, { input: link, access: holds, changes: true, raw: true }, async (input, c) => {
    await optOutOfCampaigns(input, c)
    return {}
  })
  f.path(
    `GET ${route}`,
    { input: link, access: holds, changes: false },
    ({ token }) => new Answer({}, { location: `/OptOut?token=${encodeURIComponent(token)}` }),
  )
})
