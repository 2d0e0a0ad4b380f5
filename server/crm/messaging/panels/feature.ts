import { z } from 'zod'
import * as functions from '#common/crm/messaging/panels/functions.ts'
import { SMS_PROVIDER_IDS } from '#common/usage/smsPanels.ts'
import { member, on } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { email, id, revision } from '#server/core/inputs.ts'
import { configuresCrm } from '#server/crm/configuration/shared/configuresCrm.ts'
import { keepPeople } from '#server/crm/messaging/conversations/inboxes.ts'
import { callbackOf, hearTwilio } from '#server/crm/messaging/panels/hearTwilio.ts'
import { fetchAll, fetchNews, fetchTexts, receiveTexts } from '#server/crm/messaging/panels/receive.ts'
import { assignInbound, fetchInbox, savePanel, saveReceiving } from '#server/crm/messaging/panels/savePanel.ts'
import { connectSmsPanel, verifySmsPanel } from '#server/usage/shared/connectSmsPanel.ts'
import { smsCredentials } from '#server/usage/shared/smsCredentials.ts'

const lines = z.array(z.string().max(100)).max(1000)
const instant = z.iso.datetime()

/** The accounts at providers of text messages by which a workspace writes to customers, and what comes in there. */
export default feature(functions, f => {
  const { settings } = f
  f.record('ReceivingSettings', {
    fields: {
      panel_id: id,
      revision: z.int(),
      enabled: z.boolean(),
      lines,
      principal_email: email,
      hasAuthToken: z.boolean(),
      since: instant,
      lastSuccessAt: instant.nullable(),
      imported: z.int(),
      lastErrorCode: z.enum(['REFUSED', 'UNAVAILABLE', 'PRINCIPAL_LOST_ACCESS']).nullable(),
      reviewRequired: z.boolean(),
    },
    parent: { SmsPanel: 'panel_id' },
    read: 'VIEW',
    write: 'SYSTEM',
    permissions: { read: 'crm.access' },
  })

  const once = 'CRM_CONFIGURATION'
  const configures = { access: configuresCrm, once } as const
  f.function(
    'connectPanel',
    {
      input: {
        id: id.optional(),
        revision,
        provider: z.enum(SMS_PROVIDER_IDS),
        name: z.string().trim().max(160).optional(),
        credentials: smsCredentials,
      },
      ...configures,
      inSteps: true,
    },
    async (typed, c) => {
      const saved = await connectSmsPanel(typed, c, settings)
      await c.change(inner => keepPeople(inner, saved))
      return saved
    },
  )
  f.function(
    'savePanel',
    {
      input: {
        id,
        revision,
        name: z.string().trim().min(1).max(160).optional(),
        enabled: z.boolean().optional(),
        allowedSenderLines: lines.optional(),
        owner_email: email.optional(),
        team_id: id.nullable().optional(),
      },
      ...configures,
    },
    savePanel,
  )
  f.function('verifyPanel', { input: { panel_id: id }, access: configuresCrm, inSteps: true }, ({ panel_id }, c) =>
    verifySmsPanel({ id: panel_id, workspace: c.caller.workspace }, c, settings),
  )
  f.function('readPanelHelp', { input: {}, access: member }, () => ({ address: settings.FARAPAYAMAK_HELP ?? null }))
  f.function('readReceiving', { input: { panel_id: id }, access: configuresCrm }, ({ panel_id }) => ({
    callbackUrl: callbackOf(settings, panel_id),
  }))
  f.function(
    'saveReceiving',
    {
      input: {
        panel_id: id,
        revision: z.int().optional(),
        enabled: z.boolean(),
        lines,
        runAsMe: z.boolean(),
        authToken: z
          .string()
          .trim()
          .regex(/^[\da-f]{32}$/i, 'An Auth Token has 32 characters (0–9, a–f).')
          .meta({ examples: ['0'.repeat(32)] })
          .optional(),
      },
      ...configures,
    },
    (typed, c) => saveReceiving(typed, c, settings),
  )
  f.function(
    'fetchInbox',
    {
      input: { inbox_id: id, index: z.int().min(0).max(100_000) },
      access: on('CrmInbox', 'inbox_id', 'EDIT'),
      inSteps: true,
    },
    (asked, c) => fetchInbox(asked, c, settings),
  )
  f.function(
    'assignInbound',
    {
      input: { conversation_id: id, record_id: id },
      access: [on('CrmConversation', 'conversation_id', 'EDIT'), on('CrmRecord', 'record_id', 'EDIT')],
    },
    assignInbound,
  )

  f.job(receiveTexts, (_, work) => fetchAll(work, settings))
  f.job(fetchTexts, (place, work) => fetchNews(place, work, settings))
  const { signed, take } = hearTwilio(settings)
  f.path('POST /crm/sms/:panel_id', { input: { panel_id: id }, access: signed, changes: true, raw: true }, take)
})
