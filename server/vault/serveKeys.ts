import { z } from 'zod'
import { hasAnyPermission } from '#common/access/permissions.ts'
import type { VaultProfile } from '#common/vault/vault.ts'
import { may, on, signedIn } from '#server/core/access.ts'
import { readAccount } from '#server/core/accounts/accounts.ts'
import { verified } from '#server/core/accounts/verified.ts'
import type { Queries } from '#server/core/database/database.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import { notFound } from '#server/core/errors.ts'
import type { Changing, Registry } from '#server/core/feature.ts'
import { email, id } from '#server/core/inputs.ts'
import { openMail } from '#server/core/outside/mail.ts'
import { findPeople, findPerson, findWorkspaces } from '#server/core/reach/people.ts'
import { settleForAll } from '#server/inbox/shared/settleForAll.ts'
import { textIn } from '#server/vault/copy.ts'
import {
  noRecoveryRequest,
  noVault,
  noVaultOfTheirs,
  othersDecide,
  recoveryKeyEnded,
  recoveryNotApproved,
  vaultExists,
} from '#server/vault/errors.ts'
import {
  addRecoveryCopy,
  confirmRecoveryCopy,
  countOnlyTheirs,
  findProfile,
  findPublicKeys,
  findRecoveryCopy,
  findRecoveryRequest,
  insertProfile,
  insertRecoveryRequest,
  listEvents,
  noteEvent,
  readKnownKeys,
  replaceKeys,
  settleRecoveryRequest,
  unconfirmRecovery,
  writeKnownKeys,
} from '#server/vault/queries.ts'
import { knownKeys, passwordCopy, publicKey, recoveryCopy } from '#server/vault/shapes.ts'
import { newsOfRecovery, tellOfRecoveryKey, tellOfVault } from '#server/vault/tell.ts'

/** How long administrators have to approve a recovery, and how long their approval then holds. */
const REQUEST_DAYS = 7
const APPROVAL_DAYS = 3

const managing = ['members.manage', 'roles.manage']

async function readProfile(queries: Queries, account: string): Promise<VaultProfile | null> {
  const found = await findProfile(queries, account)
  if (!found) return null
  const { keys, ...rest } = found
  return { ...keys, ...rest, userId: account, recoveryKeyVersion: rest.recoveryCopies[0]?.recoveryKeyVersion ?? 0 }
}

/** What somebody does with the keys of a vault waits for whatever else happens to them. */
const takeKeys = (c: Changing, account = c.caller.account) => waitForTurn(c.queries, `vault of ${account}`)

/** Takes back what the caller has asked administrators for. */
async function cancelRecovery(c: Changing) {
  const { account } = c.caller
  const open = await settleRecoveryRequest(c.queries, account, { from: ['PENDING', 'APPROVED'], to: 'CANCELLED' })
  if (open) await settleForAll(c, [newsOfRecovery(account, open.workspaceId)])
}

/** The workspaces in which somebody may know all colleagues. */
async function findOwnWorkspaces({ queries, caller }: Pick<Changing, 'queries' | 'caller'>) {
  const workspaces = await findWorkspaces(queries, caller.account)
  const people = await Promise.all(workspaces.map(id => findPerson(queries, caller.account, id)))
  return workspaces.filter((_, at) => people[at]?.standing)
}

/** Who may approve the recovery of a vault. */
async function findAdministrators(c: Changing, workspace: string) {
  const query = { status: 'active' } as const
  const members = await c.systemIn(workspace).list('WorkspaceMembership', { query, limit: 100_000 })
  const accounts = members.map(({ user_id }) => user_id)
  const people = await findPeople(c.queries, accounts, workspace)
  return accounts.filter((_, at) => people[at] && hasAnyPermission(people[at].permissions, managing))
}

/** The master password, the recovery key, and what helps when one of them is lost. The server sees neither. */
export function serveKeys(f: Registry<Record<never, never>>) {
  f.path('GET /vault/profile', { input: {}, access: signedIn, changes: false }, (_, { queries, caller }) =>
    readProfile(queries, caller.account),
  )

  f.path(
    'POST /vault/profile/init',
    { input: { publicKey, ...passwordCopy, ...recoveryCopy }, access: signedIn, changes: true },
    async ({ publicKey, recoveryWrappedVaultKey, recoveryEncryptedPrivateKey, ...keys }, c) => {
      const { account } = c.caller
      // Other keys would end all that the ones before have encrypted.
      if (!(await insertProfile(c.queries, account, publicKey, keys))) throw vaultExists()
      await addRecoveryCopy(c.queries, account, { recoveryWrappedVaultKey, recoveryEncryptedPrivateKey })
      return readProfile(c.queries, account)
    },
  )

  f.path('POST /vault/profile/unlock-event', { input: {}, access: signedIn, changes: true }, async (_, c) => {
    noteEvent(c.queries, c.caller.account, 'VAULT_UNLOCKED', c.origin.address)
    // Whoever still knows their password needs no other way in.
    await cancelRecovery(c)
    return {}
  })

  f.path('GET /vault/profile/activity', { input: {}, access: signedIn, changes: false }, (_, { queries, caller }) =>
    listEvents(queries, caller.account),
  )

  f.path(
    'POST /vault/profile/recovery/enable',
    { input: recoveryCopy, access: signedIn, changes: true },
    async (copy, c) => {
      await takeKeys(c)
      if (!(await readProfile(c.queries, c.caller.account))) throw noVault()
      await addRecoveryCopy(c.queries, c.caller.account, copy)
      return readProfile(c.queries, c.caller.account)
    },
  )

  f.path(
    'POST /vault/profile/recovery/confirm',
    { input: { recoveryKeyVersion: z.int32() }, access: signedIn, changes: true },
    async ({ recoveryKeyVersion }, c) => {
      const { account } = c.caller
      await takeKeys(c)
      const copy = await findRecoveryCopy(c.queries, account, recoveryKeyVersion)
      if (!copy) throw recoveryKeyEnded()
      // A stranger at an open screen could put in place of the real one a copy that opens nothing.
      if (copy.replaces) {
        await verified.check({}, c)
        await c.start(tellOfRecoveryKey, { account })
      }
      await confirmRecoveryCopy(c.queries, account, recoveryKeyVersion)
      if (!copy.isConfirmed) noteEvent(c.queries, account, 'RECOVERY_KEY_CONFIRMED', c.origin.address)
      return readProfile(c.queries, account)
    },
  )

  const sendMail = openMail(f.settings)
  f.job(tellOfRecoveryKey, async ({ account }, { change }) => {
    const { email: to, language_preference } = await change(({ queries }) => readAccount(queries, account))
    const language = language_preference ?? 'en'
    const t = textIn(language)
    const subject = t('The recovery key of your vault was replaced')
    const text = t(
      'Only the new one works from now on.\n\nIf it was not you who did this, set a new password for your account at once, and tell an admin of your workspace.',
    )
    await sendMail({ to, language, subject, text })
  })

  f.path('GET /vault/profile/known-keys', { input: {}, access: signedIn, changes: false }, async (_, c) => ({
    knownKeys: await readKnownKeys(c.queries, c.caller.account),
  }))
  f.path(
    'POST /vault/profile/known-keys',
    { input: { knownKeys }, access: signedIn, changes: true },
    async ({ knownKeys }, c) => {
      await writeKnownKeys(c.queries, c.caller.account, knownKeys)
      return {}
    },
  )

  f.path(
    'POST /vault/profile/recovery/request',
    { input: { workspaceId: id }, access: signedIn, changes: true },
    async ({ workspaceId }, c) => {
      const { account } = c.caller
      await takeKeys(c)
      if (!(await findWorkspaces(c.queries, account)).includes(workspaceId)) throw notFound()
      if (!(await readProfile(c.queries, account))) throw noVault()
      const open = await findRecoveryRequest(c.queries, account)
      if (open?.workspaceId === workspaceId && ['PENDING', 'APPROVED'].includes(open.status)) return open
      await cancelRecovery(c)
      await tellOfVault(c, {
        to: await findAdministrators(c, workspaceId),
        news: '{0} asks for your approval to recover their vault',
        workspace: workspaceId,
        url: `/Members?search=${encodeURIComponent(c.caller.email)}`,
        group: newsOfRecovery(account, workspaceId),
      })
      return insertRecoveryRequest(c.queries, account, workspaceId, REQUEST_DAYS)
    },
  )

  f.path(
    'GET /vault/profile/recovery/status',
    { input: {}, access: signedIn, changes: false },
    async (_, { queries, caller }) => (await findRecoveryRequest(queries, caller.account)) ?? null,
  )

  f.path(
    'POST /vault/profile/recovery/complete',
    { input: { requestId: id, ...passwordCopy, ...recoveryCopy }, access: verified, changes: true },
    async ({ requestId, recoveryWrappedVaultKey, recoveryEncryptedPrivateKey, ...keys }, c) => {
      const { account } = c.caller
      await takeKeys(c)
      const settling = { from: ['APPROVED' as const], to: 'COMPLETED' as const, id: requestId }
      if (!(await settleRecoveryRequest(c.queries, account, settling))) throw recoveryNotApproved()
      await replaceKeys(c.queries, account, keys)
      await unconfirmRecovery(c.queries, account)
      await addRecoveryCopy(c.queries, account, { recoveryWrappedVaultKey, recoveryEncryptedPrivateKey })
      return readProfile(c.queries, account)
    },
  )

  f.path(
    'POST /workspaces/:workspace_id/members/:membership_id/vault-recovery',
    {
      input: { workspace_id: id, membership_id: id },
      access: [on('Workspace', 'workspace_id', 'VIEW'), may(...managing)],
      changes: true,
    },
    async ({ workspace_id, membership_id }, c) => {
      const { user_id } = await c.systemIn(workspace_id).get('WorkspaceMembership', membership_id)
      if (user_id === c.caller.account) {
        if ((await findAdministrators(c, workspace_id)).length > 1) throw othersDecide()
        await verified.check({}, c)
      }
      await takeKeys(c, user_id)
      const request = await settleRecoveryRequest(c.queries, user_id, {
        from: ['PENDING'],
        to: 'APPROVED',
        workspace: workspace_id,
        days: APPROVAL_DAYS,
      })
      if (!request) throw noRecoveryRequest()
      await settleForAll(c, [newsOfRecovery(user_id, workspace_id)])
      const news = '{0} has approved the recovery of your vault'
      await tellOfVault(c, { to: [user_id], news, workspace: workspace_id })
      return { status: request.status, expiresAt: request.expiresAt }
    },
  )

  f.path(
    'GET /vault/profile/public-key',
    { input: { email }, access: signedIn, changes: false },
    async ({ email }, c) => {
      const [key] = await findPublicKeys(c.queries, [email], await findOwnWorkspaces(c))
      if (!key) throw noVaultOfTheirs()
      return { publicKey: key.publicKey }
    },
  )

  f.path(
    'POST /vault/profile/shareable',
    {
      input: { emails: z.array(z.string().trim().toLowerCase().max(320)).max(10_000) },
      access: signedIn,
      changes: false,
    },
    async ({ emails }, c) => {
      const found = await findPublicKeys(c.queries, emails, await findOwnWorkspaces(c))
      const known = new Set(found.map(({ email }) => email))
      return emails.map(email => ({ email, hasVaultProfile: known.has(email) }))
    },
  )

  // Before the vault closes to somebody

  f.path(
    'GET /vault/profile/only-mine',
    { input: {}, access: signedIn, changes: false },
    async (_, { queries, caller }) => ({ count: await countOnlyTheirs(queries, [caller.account]) }),
  )

  f.path(
    'POST /workspaces/:workspace_id/vault-items',
    {
      input: { workspace_id: id, whose: z.union([z.strictObject({ id }), z.strictObject({ role_id: z.array(id) })]) },
      access: [on('Workspace', 'workspace_id', 'VIEW'), may('custom_roles', ...managing)],
      changes: false,
    },
    async ({ workspace_id, whose: query }, c) => {
      const members = await c.systemIn(workspace_id).list('WorkspaceMembership', { query, limit: 100_000 })
      const accounts = members.map(({ user_id }) => user_id)
      return { count: await countOnlyTheirs(c.queries, accounts, workspace_id) }
    },
  )
}
