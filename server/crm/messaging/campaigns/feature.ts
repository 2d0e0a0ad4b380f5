import { z } from 'zod'
import * as functions from '#common/crm/messaging/campaigns/functions.ts'
import { RECIPIENT_GROUPS } from '#common/crm/messaging/campaigns/recipients.ts'
import {
  CAMPAIGN_CHANNELS,
  CONTROL_STATES,
  MOST_RECIPIENTS,
  PAUSE_REASONS,
  QUALIFICATION_REASONS,
} from '#common/crm/messaging/campaigns/records.ts'
import { MESSAGE_STATES } from '#common/crm/messaging/conversations/records.ts'
import { MESSAGE_PURPOSES } from '#common/crm/messaging/templates/records.ts'
import { on } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { email, id, revision, timeZone } from '#server/core/inputs.ts'
import { job } from '#server/core/jobs/jobs.ts'
import { configuresCrm } from '#server/crm/configuration/shared/configuresCrm.ts'
import { peopleCircle } from '#server/crm/foundation/shared/access/peopleCircle.ts'
import { sendsCampaigns } from '#server/crm/foundation/shared/access/sendsCampaigns.ts'
import {
  checkCampaignMessage,
  readCampaignMessage,
  reviewCampaignMessage,
} from '#server/crm/messaging/campaigns/campaignMessages.ts'
import { controlRun, launchRun, reviewResumption, sendCampaign } from '#server/crm/messaging/campaigns/controlRun.ts'
import { listRecipientsOfRun } from '#server/crm/messaging/campaigns/listRecipientsOfRun.ts'
import { lookUpAll, lookUpLetters } from '#server/crm/messaging/campaigns/lookUpLetters.ts'
import { noteAudienceConsent } from '#server/crm/messaging/campaigns/noteAudienceConsent.ts'
import { offerSmsCampaigns } from '#server/crm/messaging/campaigns/offerSmsCampaigns.ts'
import { deleteLoose } from '#server/crm/messaging/campaigns/queries.ts'
import {
  chooseContact,
  deleteRuns,
  excludeRecipient,
  listContactOptions,
  reviewAudience,
} from '#server/crm/messaging/campaigns/reviewAudience.ts'
import { archiveCampaign, saveCampaign, shareCampaign } from '#server/crm/messaging/campaigns/saveCampaign.ts'
import { giveUpRun, sendRun } from '#server/crm/messaging/campaigns/sendRun.ts'
import { growthFields } from '#server/crm/messaging/email-campaigns/growth.ts'
import { typedOutcome } from '#server/crm/messaging/shared/typedOutcome.ts'

const instant = z.iso.datetime()
const line = z.string().max(100)
const emails = z.array(email).max(100)

const tidyReviews = job('tidyCampaignReviews', { everyMinutes: 60 })

/** What a workspace sends to thousands of customers at once, by whichever channel. */
export default feature(functions, f => {
  offerSmsCampaigns(f.settings)
  const source = {
    purpose: z.enum(MESSAGE_PURPOSES),
    template_version_id: id,
    connection_id: id,
    sender_line: line.nullish(),
  }
  const typed = {
    channel: z.enum(CAMPAIGN_CHANNELS),
    name: z.string().trim().min(1).max(160),
    segment_id: id,
    ...source,
  }
  const rules = { read: 'VIEW', write: 'SYSTEM', permissions: { read: 'crm.campaigns' } } as const
  f.record('CrmCampaign', {
    ...rules,
    fields: {
      ...typed,
      ...growthFields,
      owner_email: email,
      team_id: id.nullish(),
      reader_emails: emails.optional(),
      editor_emails: emails.optional(),
      archived_at: instant.nullish(),
      last_run_id: id.nullish(),
    },
    parent: 'Workspace',
    circle: peopleCircle,
    others: 'NONE',
    admitsManagers: true,
    index: ['channel'],
    search: ['name'],
    found: ({ name, channel }) => ({ kind: 'crm_item', title: name, record_kind: channel }),
    projections: { words: ['name'] },
    sample: { owner_email: 'ada@example.com' },
  })
  f.record('CrmCampaignRun', {
    ...rules,
    fields: {
      ...source,
      ...growthFields,
      former_letters: z
        .array(z.object({ until: instant, signer_email: email.nullish(), template_version_id: id, ...growthFields }))
        .optional(),
      campaign_id: id,
      controlState: z.enum(CONTROL_STATES),
      counts: z.partialRecord(z.enum([...MESSAGE_STATES, ...QUALIFICATION_REASONS]), z.int()),
      estimatedParts: z.int().optional(),
      expires_at: instant,
      principal_email: email.nullish(),
      signer_email: email.nullish(),
      launched_at: instant.nullish(),
      notBefore: instant.nullish(),
      scheduleTimeZone: z.string().max(100).nullish(),
      paused_for: z.enum(PAUSE_REASONS).nullish(),
      held_since: instant.nullish(),
      waits_until: instant.nullish(),
      awaits_texts: z.literal(true).nullish(),
      ended_at: instant.nullish(),
      turn: z.int().optional(),
      last_turn_at: instant.nullish(),
    },
    parent: { CrmCampaign: 'campaign_id' },
    index: ['controlState'],
    history: ['controlState'],
    sample: { controlState: 'ENDED' },
    skipsTrash: true,
  })

  const ofCampaign = { campaign_id: id }
  const editsCampaign = on('CrmCampaign', 'campaign_id', 'EDIT')
  const once = 'CRM_CAMPAIGN'
  f.function(
    'saveCampaign',
    {
      input: { id: id.optional(), revision, ...typed },
      access: [
        ...sendsCampaigns,
        { needs: 'workspace', check: async (input, c) => input.id && c.check('CrmCampaign', input.id, 'EDIT') },
      ],
      once,
    },
    saveCampaign,
  )
  f.function(
    'shareCampaign',
    {
      input: {
        ...ofCampaign,
        revision,
        owner_email: email,
        team_id: id.nullable(),
        reader_emails: emails,
        editor_emails: emails,
      },
      access: on('CrmCampaign', 'campaign_id', 'MANAGE'),
      once,
    },
    shareCampaign,
  )
  f.function(
    'archiveCampaign',
    { input: { ...ofCampaign, revision, isArchived: z.boolean() }, access: editsCampaign, once },
    archiveCampaign,
  )

  f.function('reviewAudience', { input: ofCampaign, access: editsCampaign, inSteps: true }, reviewAudience)
  const ofRun = { run_id: id }
  const recipient_id = z.int().min(0).max(MOST_RECIPIENTS)
  const readsRun = on('CrmCampaignRun', 'run_id', 'VIEW')
  const editsRun = on('CrmCampaignRun', 'run_id', 'EDIT')
  f.function(
    'noteAudienceConsent',
    {
      input: { ...ofRun, evidence: z.string().trim().min(1).max(4000) },
      access: [...configuresCrm, editsRun],
      inSteps: true,
    },
    noteAudienceConsent,
  )
  f.function(
    'listRecipientsOfRun',
    {
      input: {
        ...ofRun,
        group: z.enum(RECIPIENT_GROUPS).optional(),
        state: z.enum([...MESSAGE_STATES, ...QUALIFICATION_REASONS]).optional(),
        text: z.string().trim().max(120).optional(),
        after: z.int().min(0).max(MOST_RECIPIENTS).nullish(),
      },
      access: readsRun,
    },
    listRecipientsOfRun,
  )
  f.function('listContactOptions', { input: { ...ofRun, recipient_id }, access: editsRun }, listContactOptions)
  f.function(
    'chooseContact',
    {
      input: {
        ...ofRun,
        recipient_id,
        customer_id: id,
        contact_key: z.string().max(200),
        relationship_id: id.optional(),
      },
      access: editsRun,
    },
    chooseContact,
  )
  f.function(
    'excludeRecipient',
    { input: { ...ofRun, recipient_id, isExcluded: z.boolean() }, access: editsRun },
    excludeRecipient,
  )
  f.function(
    'launchRun',
    {
      input: {
        ...ofRun,
        revision: z.string().max(100),
        notBefore: instant.optional(),
        scheduleTimeZone: timeZone.optional(),
      },
      access: editsRun,
      once: 'CAMPAIGN_RUN',
    },
    launchRun,
  )
  f.function('reviewResumption', { input: ofRun, access: editsRun }, reviewResumption)
  f.function(
    'controlRun',
    {
      input: {
        ...ofRun,
        action: z.enum(['pause', 'resume', 'cancel']),
        reviewHash: z.string().max(100).optional(),
        maxEstimatedParts: z.int().min(1).max(2_147_483_647).optional(),
      },
      access: editsRun,
      once: 'CAMPAIGN_CONTROL',
    },
    controlRun,
  )

  const ofMessage = { ...ofRun, recipient_id }
  f.function('readCampaignMessage', { input: ofMessage, access: readsRun }, readCampaignMessage)
  f.function('checkCampaignMessage', { input: ofMessage, access: editsRun, inSteps: true }, checkCampaignMessage)
  f.function(
    'reviewCampaignMessage',
    {
      input: { ...ofMessage, ...typedOutcome, isForAll: z.boolean().optional() },
      access: editsRun,
      once: 'CAMPAIGN_OUTCOME',
    },
    reviewCampaignMessage,
  )

  f.job(sendCampaign, sendRun, giveUpRun)
  f.job(lookUpLetters, lookUpAll)
  f.job(tidyReviews, async (_, work) => {
    const now = new Date().toISOString()
    await work.forEachRecord(
      'CrmCampaignRun',
      { controlState: 'REVIEW' },
      (run, c) => run.expires_at < now && deleteRuns(c, [run]),
    )
    await work.change(c => deleteLoose(c.queries))
  })
})
