import { z } from 'zod'
import { preview } from '#common/core/text/plainText.ts'
import * as functions from '#common/usage/functions.ts'
import { MOST_INCIDENT_CONTACTS } from '#common/usage/serviceContacts.ts'
import { SMS_PROVIDER_IDS } from '#common/usage/smsPanels.ts'
import { connectionState } from '#server/connections/shared/connections.ts'
import { on, owner } from '#server/core/access.ts'
import { countKinds } from '#server/core/database/countKinds.ts'
import { feature } from '#server/core/feature.ts'
import { email, id } from '#server/core/inputs.ts'
import { readSmsUsage, sendsNotices } from '#server/core/outside/workspaceSms.ts'
import { findServiceContacts } from '#server/core/reach/findServiceContacts.ts'
import { inEachLanguage, notify } from '#server/notifications/shared/notify.ts'
import { textIn } from '#server/usage/copy.ts'
import { getServiceContacts, saveServiceContacts } from '#server/usage/serviceContacts.ts'
import { smsCredentials } from '#server/usage/shared/smsCredentials.ts'
import { tellServiceContacts } from '#server/usage/shared/tellServiceContacts.ts'
import { readWorkspaceSms, saveWorkspaceSms } from '#server/usage/workspaceSms.ts'

const selected = z.object({
  incident: z.array(z.string().trim().toLowerCase()).max(MOST_INCIDENT_CONTACTS),
})

const line = z.string().max(100)
const lines = z.array(line).max(10_000)

/** Of those who are told of something in one go. */
const mostAtOnce = 100

/** What a workspace uses of the service, and how the service reaches its people. */
export default feature(functions, f => {
  const { settings } = f
  f.function('getWorkspaceCounts', { input: {}, access: owner }, async (_, c) => {
    const counts = await countKinds(c.queries, c.caller.workspace, ['AutomationRule', 'Form', 'ScreenClip'])
    const countOf = (kind: string) => counts.get(kind) ?? 0
    return { automations: countOf('AutomationRule'), forms: countOf('Form'), clips: countOf('ScreenClip') }
  })
  f.function('getSmsUsage', { input: {}, access: owner }, async (_, c) => {
    const isSent = await sendsNotices(c.queries, settings, c.caller.workspace)
    return isSent ? readSmsUsage(c.queries, c.caller.workspace, settings.SMS_MONTHLY_PARTS) : null
  })

  f.record('SmsPanel', {
    fields: {
      ...connectionState,
      provider: z.enum(SMS_PROVIDER_IDS),
      name: z.string().max(160),
      accountName: z.string().max(200),
      enabled: z.boolean(),
      senderLines: lines,
      allowedSenderLines: lines,
      verifiedAt: z.iso.datetime().nullable(),
      balance: z.object({ amount: z.string(), unit: z.string(), checkedAt: z.iso.datetime() }).nullable(),
      noticeLine: line.nullable(),
      owner_email: email,
      team_id: id.nullable(),
    },
    parent: 'Workspace',
    read: 'VIEW',
    write: 'SYSTEM',
    asWritten: ['accountName'], // another one counts as another account
    permissions: { read: 'crm.access' },
  })
  const workspace_id = z.string()
  const ofWorkspace = [on('Workspace', 'workspace_id', 'VIEW'), owner] as [
    ReturnType<typeof on<'workspace_id'>>,
    typeof owner,
  ]
  f.path(
    'GET /workspaces/:workspace_id/sms',
    { input: { workspace_id }, access: ofWorkspace, changes: false },
    (_, c) => readWorkspaceSms(c, settings),
  )
  f.path(
    'PUT /workspaces/:workspace_id/sms',
    {
      input: {
        workspace_id,
        provider: z.enum(SMS_PROVIDER_IDS).optional(),
        credentials: smsCredentials.optional(),
        panel_id: id.optional(),
        revision: z.string().max(50).optional(),
        senderLine: line.optional(),
      },
      access: ofWorkspace,
      changes: false, // the provider is asked in between
    },
    (input, c) => saveWorkspaceSms(input, c, settings),
  )

  f.record('ServiceContacts', { fields: { selected }, parent: 'Workspace', read: 'MANAGE', write: 'SYSTEM' })
  f.function('getServiceContacts', { input: {}, access: owner }, getServiceContacts)
  f.function(
    'saveServiceContacts',
    { input: { selected, revision: z.string().max(50) }, access: owner },
    saveServiceContacts,
  )
  f.job(tellServiceContacts, ({ id, text, status }, { change }) =>
    change(async c => {
      const to = await findServiceContacts(c.queries)
      const title = status === 'resolved' ? 'The disturbance of Ririda is over' : 'News about the service of Ririda'
      for (let at = 0; at < to.length; at += mostAtOnce)
        await c.start(notify, {
          to: to.slice(at, at + mostAtOnce),
          event: 'support',
          type: 'SERVICE_UPDATE',
          title: inEachLanguage(language => textIn(language)(title)),
          message: preview(text, 300),
          url: '/Support',
          group: `incident ${id}`,
        })
    }),
  )
})
