import type { InputOf } from '#common/core/functions.ts'
import type { Patch, RecordOf } from '#common/core/records.ts'
import type * as functions from '#common/crm/messaging/panel-support/functions.ts'
import type { ApprovedPanelData } from '#common/crm/messaging/panel-support/functions.ts'
import { supportStateAt } from '#common/crm/messaging/panel-support/records.ts'
import {
  ConnectionError,
  type ConnectionRules,
  keepKey,
  settleClosed,
  withConnection,
} from '#server/connections/shared/connections.ts'
import { createRateLimit } from '#server/core/accounts/createRateLimit.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { ServiceError } from '#server/core/outside/askService.ts'
import { saveSecret } from '#server/core/outside/secrets.ts'
import { openSmsProvider, type SmsKey } from '#server/core/outside/smsProviders.ts'
import { fixedId } from '#server/core/records/fixedId.ts'
import type { Settings } from '#server/core/settings.ts'
import { findProfileIds } from '#server/crm/customers/shared/findProfiles.ts'
import { findHolder } from '#server/crm/foundation/shared/access/findHolder.ts'
import { findKeepers } from '#server/crm/foundation/shared/access/findKeepers.ts'
import { textIn } from '#server/crm/messaging/panel-support/copy.ts'
import {
  askedAlready,
  granteeOutside,
  notBound,
  notExternal,
  otherCustomer,
  supportEnded,
  supportSettled,
} from '#server/crm/messaging/panel-support/errors.ts'
import { portalAddress } from '#server/crm/portal/shared/portalAddress.ts'
import { tellPortal } from '#server/crm/portal/shared/tellPortal.ts'
import { inEachLanguage, notify } from '#server/notifications/shared/notify.ts'
import { trySmsCredentials } from '#server/usage/shared/connectSmsPanel.ts'

type Grant = RecordOf<'PanelSupportGrant'>
type Binding = RecordOf<'PanelSupportBinding'>
type Stored = Pick<Reading, 'list'>

/** Somebody who looks all the time would use up what the provider lets the customer ask. */
const countLooks = createRateLimit({ most: 60 })
/** And the customer hears of each request. */
const countRequests = createRateLimit({ most: 20 })

const isOpen = (grant: Grant) => ['PENDING', 'ACTIVE'].includes(supportStateAt(grant))

export const findBinding = async (account_id: string, inside: Stored): Promise<Binding | undefined> =>
  (await inside.list('PanelSupportBinding', { query: { account_id }, limit: 1 }))[0]

/** Whoever decides about the panel is still let into the portal of its customer. */
async function findDecider(principal_id: string, customer_id: string, inside: Stored) {
  const customers = await findProfileIds(customer_id, inside)
  const query = { id: principal_id, customer_id: customers, revoked_at: null }
  return (await inside.list('PortalPrincipal', { query, limit: 1 }))[0]
}

/** Whether the account is there, and opens. */
export const isSourceReady = (binding: Binding | undefined): binding is Binding => binding?.status === 'CONNECTED'

async function endSupport(of: { account_id: string } | { grantee_email: string[] }, c: Changing) {
  const query = { ...of, state: ['PENDING', 'ACTIVE'] }
  for (const grant of (await c.asSystem.list('PanelSupportGrant', { query, limit: 1000 })).filter(isOpen)) {
    await c.asSystem.update('PanelSupportGrant', grant.id, { state: 'REVOKED' })
    tellPortal(c, grant.principal_id)
  }
}

/** Nobody asks a customer to let somebody in who could open nothing. */
export const endForFormer = (members: readonly RecordOf<'WorkspaceMembership'>[], c: Changing) =>
  endSupport({ grantee_email: members.map(({ user_email }) => user_email) }, c)

export async function bindPanel(typed: InputOf<typeof functions.bindPanel>, c: Reading, settings: Settings) {
  const { account_id, provider, principal_id, ownershipEvidence } = typed
  const { kind, customer_id, archived_at } = await c.get('CrmServiceAccount', account_id)
  if (kind !== 'EXTERNAL' || archived_at) throw notExternal()
  if (!(await findDecider(principal_id, customer_id, c.asSystem))) throw otherCustomer()
  // What it says of lines and balance is not for us.
  const { key, accountName, checked } = await trySmsCredentials(typed, c, settings)
  const { status, last_error, connected_at } = checked
  const next = { provider, accountName, principal_id, ownershipEvidence, status, last_error, connected_at }
  return c.change(async inner => {
    await waitForTurn(inner.queries, `PanelSupportBinding of ${account_id}`)
    const own = await findBinding(account_id, inner.asSystem)
    const isSame = (['provider', 'accountName', 'principal_id'] as const).every(field => own?.[field] === next[field])
    if (own && !isSame) await endSupport({ account_id }, inner)
    const saved = own
      ? await inner.asSystem.update('PanelSupportBinding', own.id, next)
      : await inner.asSystem.create('PanelSupportBinding', { id: fixedId(account_id, 'panel'), account_id, ...next })
    await keepKey(inner, settings, saved.id, key)
    return saved
  })
}

export async function unbindPanel({ account_id }: { account_id: string }, c: Changing, settings: Settings) {
  const own = await findBinding(account_id, c.asSystem)
  if (!own) return { account_id }
  await endSupport({ account_id }, c)
  await saveSecret(c.queries, settings, own.id, '')
  await settleClosed(c, own.id)
  await c.asSystem.remove('PanelSupportBinding', own.id)
  return { account_id }
}

/** By this the customer's notice is known. */
export const newsOfRequest = (grant: string) => `PanelSupportGrant ${grant}`

export async function requestPanelSupport(
  { scopes, hours, ...asked }: InputOf<typeof functions.requestPanelSupport>,
  c: Changing,
) {
  countRequests(c.caller.account)
  const { account_id, grantee_email } = asked
  const { customer_id, archived_at } = await c.get('CrmServiceAccount', account_id)
  const binding = await findBinding(account_id, c.asSystem)
  if (archived_at || !isSourceReady(binding)) throw notBound()
  const decider = await findDecider(binding.principal_id, customer_id, c.asSystem)
  if (!decider) throw otherCustomer()
  if (!(await findHolder(c, grantee_email, ['CrmServiceAccount', account_id, 'VIEW']))) throw granteeOutside()
  await waitForTurn(c.queries, `PanelSupportGrant of ${account_id}`)
  const earlier = await c.asSystem.list('PanelSupportGrant', {
    query: { account_id, grantee_email, state: ['PENDING', 'ACTIVE'] },
    limit: 1000,
  })
  if (earlier.some(isOpen)) throw askedAlready()
  const grant = await c.asSystem.create('PanelSupportGrant', {
    ...asked,
    principal_id: decider.id,
    state: 'PENDING',
    requestedScopes: [...new Set(scopes)],
    approvedScopes: [],
    requestedUntil: new Date(Date.now() + hours * 3_600_000).toISOString(),
    expires_at: null,
  })
  tellPortal(c, decider.id)
  const { name: workspaceName } = await c.asSystem.get('Workspace', c.caller.workspace)
  const message = inEachLanguage(language => textIn(language)('Somebody asks for access to your SMS panel'))
  const button = inEachLanguage(language => textIn(language)('Look at the request'))
  await c.start(notify, {
    to: [decider.account_id],
    event: 'support',
    type: 'PANEL_SUPPORT_ASKED',
    title: workspaceName,
    message,
    letter: { sender: workspaceName, subject: message, button },
    url: portalAddress(c.caller.workspace, decider.id),
    group: newsOfRequest(grant.id),
  })
  return grant
}

export const withdrawPanelSupport = ({ grant_id }: { grant_id: string }, c: Changing) =>
  c.asSystem.update('PanelSupportGrant', grant_id, (grant): Patch<'PanelSupportGrant'> => {
    if (!isOpen(grant)) throw supportSettled()
    tellPortal(c, grant.principal_id)
    return { state: 'REVOKED' }
  })

/** The account, for the colleague whom the customer has named and as long as they let them. */
async function findApproved(grant_id: string, c: Reading) {
  const grant = await c.get('PanelSupportGrant', grant_id)
  const { account_id, grantee_email, principal_id } = grant
  if (grantee_email !== c.caller.email || supportStateAt(grant) !== 'ACTIVE') throw supportEnded()
  const [account, binding] = await Promise.all([
    c.get('CrmServiceAccount', account_id),
    findBinding(account_id, c.asSystem),
  ])
  if (account.archived_at || !isSourceReady(binding)) throw notBound()
  if (!(await findDecider(principal_id, account.customer_id, c.asSystem))) throw supportEnded()
  return { grant, account, binding }
}

export async function readApprovedPanel(
  { grant_id }: { grant_id: string },
  c: Reading,
  settings: Settings,
): Promise<ApprovedPanelData> {
  countLooks(c.caller.account)
  const { account, binding } = await findApproved(grant_id, c)
  const rules: ConnectionRules<'PanelSupportBinding'> = {
    kind: 'PanelSupportBinding',
    closed: async (_, _place, inside) => ({
      to: (await findKeepers(inside, account)).map(keeper => keeper.id),
      type: 'PANEL_SUPPORT_CLOSED',
      title: account.name,
      message: inEachLanguage(language =>
        textIn(language)('The customer’s panel can not be opened. Connect it again.'),
      ),
      url: `/CRM?section=service-accounts&record=${account.id}`,
    }),
  }
  const place = { id: binding.id, workspace: c.caller.workspace }
  const known = await withConnection<'PanelSupportBinding', SmsKey, Awaited<ReturnType<typeof ask>>>(
    c,
    settings,
    rules,
    place,
    (_, key) => ask(key as SmsKey),
  )
  function ask(key: SmsKey) {
    return openSmsProvider(settings, binding.provider)
      .check({ key })
      .catch((error: unknown) => {
        if (!(error instanceof ServiceError)) throw error
        throw new ConnectionError(error.outcome === 'REFUSED' ? 'REFUSED' : 'UNAVAILABLE', error)
      })
  }
  if (!known) throw notBound()
  // The customer may have ended it while the provider was asked.
  const { approvedScopes } = (await c.change(now => findApproved(grant_id, now))).grant
  return {
    balance: approvedScopes.includes('READ_BALANCE') ? known.balance : null,
    senderLines: approvedScopes.includes('READ_LINES') ? known.lines : null,
    checkedAt: new Date().toISOString(),
  }
}
