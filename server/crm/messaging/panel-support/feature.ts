import { z } from 'zod'
import * as functions from '#common/crm/messaging/panel-support/functions.ts'
import {
  MOST_SUPPORT_HOURS,
  PANEL_SUPPORT_DECISIONS,
  PANEL_SUPPORT_SCOPES,
  PANEL_SUPPORT_STATES,
} from '#common/crm/messaging/panel-support/records.ts'
import { SMS_PROVIDER_IDS } from '#common/usage/smsPanels.ts'
import { connectionState } from '#server/connections/shared/connections.ts'
import { on, type Rule } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { email, id } from '#server/core/inputs.ts'
import { followClosed } from '#server/core/reach/followClosed.ts'
import { configuresCrm } from '#server/crm/configuration/shared/configuresCrm.ts'
import { usesCrm } from '#server/crm/foundation/shared/access/crmPeople.ts'
import { decidePanelSupport, listPortalPanelSupport } from '#server/crm/messaging/panel-support/portal.ts'
import {
  bindPanel,
  endForFormer,
  newsOfRequest,
  readApprovedPanel,
  requestPanelSupport,
  unbindPanel,
  withdrawPanelSupport,
} from '#server/crm/messaging/panel-support/support.ts'
import { joined } from '#server/crm/portal/shared/openPortal.ts'
import { place } from '#server/crm/portal/shared/place.ts'
import { settleForAll } from '#server/inbox/shared/settleForAll.ts'
import { smsCredentials } from '#server/usage/shared/smsCredentials.ts'

const instant = z.iso.datetime()
const scopes = z.array(z.enum(PANEL_SUPPORT_SCOPES)).max(PANEL_SUPPORT_SCOPES.length)
const hours = z.int().min(1).max(MOST_SUPPORT_HOURS)
const text = z.string().trim().min(1).max(1000)

/** Helps customers with their own accounts at providers of text messages, as far and as long as they allow it. */
export default feature(functions, f => {
  const { settings } = f
  const ofAccount = {
    parent: { CrmServiceAccount: 'account_id' },
    read: 'VIEW',
    write: 'SYSTEM',
    permissions: { read: 'crm.access' },
    isReadWithParent: true,
    skipsTrash: true,
  } as const
  const binding = { account_id: id, provider: z.enum(SMS_PROVIDER_IDS), principal_id: id, ownershipEvidence: text }
  f.record('PanelSupportBinding', {
    ...ofAccount,
    fields: { ...binding, ...connectionState, accountName: z.string().max(200) },
    asWritten: ['accountName'],
  })
  const request = {
    account_id: id,
    grantee_email: email,
    outwardLabel: z.string().trim().min(1).max(160),
    reason: text,
  }
  f.record('PanelSupportGrant', {
    ...ofAccount,
    fields: {
      ...request,
      principal_id: id,
      state: z.enum(PANEL_SUPPORT_STATES),
      requestedScopes: scopes,
      approvedScopes: scopes,
      requestedUntil: instant,
      expires_at: instant.nullable(),
    },
    index: ['principal_id'],
  })

  followClosed(f, usesCrm, endForFormer)
  // The customer has decided, or is asked no more.
  f.follow('PanelSupportGrant', (changes, c) =>
    settleForAll(
      c,
      changes.flatMap(({ id, changed }) => (changed.state?.from === 'PENDING' ? newsOfRequest(id) : [])),
    ),
  )

  const once = 'PANEL_SUPPORT'
  const edits = on('CrmServiceAccount', 'account_id', 'EDIT')
  const binds: [Rule<unknown>, Rule<unknown>, typeof edits] = [...configuresCrm, edits]
  f.function(
    'bindPanel',
    { input: { ...binding, credentials: smsCredentials }, access: binds, once, inSteps: true },
    (typed, c) => bindPanel(typed, c, settings),
  )
  f.function('unbindPanel', { input: { account_id: id }, access: binds, once }, (typed, c) =>
    unbindPanel(typed, c, settings),
  )
  f.function(
    'requestPanelSupport',
    { input: { ...request, scopes: scopes.min(1), hours }, access: edits, once },
    requestPanelSupport,
  )
  f.function(
    'withdrawPanelSupport',
    { input: { grant_id: id }, access: on('PanelSupportGrant', 'grant_id', 'EDIT'), once },
    withdrawPanelSupport,
  )
  f.function(
    'readApprovedPanel',
    { input: { grant_id: id }, access: on('PanelSupportGrant', 'grant_id', 'VIEW'), inSteps: true },
    (typed, c) => readApprovedPanel(typed, c, settings),
  )

  f.function('listPortalPanelSupport', { input: place, access: joined }, listPortalPanelSupport)
  f.function(
    'decidePanelSupport',
    {
      input: {
        ...place,
        grant_id: id,
        revision: z.string().max(50),
        decision: z.enum(PANEL_SUPPORT_DECISIONS),
        scopes,
        hours,
      },
      access: joined,
      once: 'PORTAL_PANEL_DECISION',
    },
    decidePanelSupport,
  )
})
