import { z } from 'zod'
import { mayOperate } from '#common/access/operators.ts'
import type { AccountSummary } from '#common/console/functions.ts'
import type * as functions from '#common/console/functions.ts'
import { email } from '#server/account/shared/inputs.ts'
import { renewLeaveQuestions } from '#server/attendance/shared/renewLeaveQuestions.ts'
import { findOrCreateAccount, listOfferedRoles, mayChangeAccount } from '#server/console/accounts.ts'
import { textIn } from '#server/console/copy.ts'
import { accountExists, operatorAccount, roleNotOffered, staffByOwnerOnly } from '#server/console/errors.ts'
import { listPart } from '#server/console/shared/listPart.ts'
import { logOperation, operator, readOperatorRole } from '#server/console/shared/operators.ts'
import { mailPasswordLink, servePasswordMail } from '#server/console/shared/passwordMail.ts'
import { findPeople, updateAccount } from '#server/core/accounts/accounts.ts'
import { endSessions } from '#server/core/accounts/sessions.ts'
import { notFound } from '#server/core/errors.ts'
import type { Changing, Reading, Registry } from '#server/core/feature.ts'
import { listAccounts, readAccountSummary } from '#server/core/reach/customers.ts'
import { findWorkspaces } from '#server/core/reach/people.ts'
import { settleForAll } from '#server/inbox/shared/settleForAll.ts'
import { inEachLanguage, notify } from '#server/notifications/shared/notify.ts'
import { addMember } from '#server/workspaces/shared/invitations.ts'

const one = { id: z.string() }

/** Everybody's accounts. */
export function serveAccounts(f: Registry<typeof functions>) {
  const { settings } = f
  const access = operator(settings, 'manageAccounts')
  servePasswordMail(f)

  const roleOf = (c: Reading) => readOperatorRole(c, settings)

  async function findChangeable(id: string, c: Changing) {
    const account = await readAccountSummary(c.queries, id)
    if (!account) throw notFound()
    if (!mayChangeAccount(await roleOf(c), account, settings)) throw operatorAccount()
    return { ...account, canChange: true }
  }

  f.function('getUsers', { input: listPart, access }, async (input, c) => {
    const [{ rows, ...page }, role] = await Promise.all([listAccounts(c.queries, input), roleOf(c)])
    return { ...page, rows: rows.map(row => ({ ...row, canChange: mayChangeAccount(role, row, settings) })) }
  })

  f.function(
    'createUser',
    {
      input: {
        email: email.pipe(z.email()),
        fullName: z.string().trim().max(200),
        workspaceId: z.string().optional(),
        roleId: z.string().optional(),
      },
      access,
    },
    async ({ email, fullName, workspaceId, roleId }, c) => {
      if (workspaceId && workspaceId === settings.STAFF_WORKSPACE && !mayOperate(await roleOf(c), 'staff'))
        throw staffByOwnerOnly()
      const { id, isNew } = await findOrCreateAccount(c, { email, full_name: fullName })
      if (!isNew) throw accountExists(email)
      if (workspaceId) {
        const roles = await listOfferedRoles(c, workspaceId, settings)
        const role = roles.find(role => (roleId ? role.id === roleId : role.is_default)) ?? (!roleId && roles[0])
        if (!role) throw roleNotOffered()
        await addMember(c, workspaceId, { id, email }, { role_id: role.id })
        await tellOfNewcomer(c, workspaceId, fullName || email)
      }
      await logOperation(c, {
        action: 'account.created',
        summary: `${email} got a new account.`,
        target: { type: 'User', id, name: fullName || email },
        changes: { workspaceId, roleId },
      })
      return findChangeable(id, c)
    },
  )

  f.function(
    'updateUserStatus',
    { input: { ...one, status: z.enum(['ACTIVE', 'DISABLED']) }, access },
    async ({ id, status }, c) => {
      const account = await findChangeable(id, c)
      if (account.status === status) return account
      await updateAccount(c.queries, id, { status })
      // Until then they say why nobody is let in by them.
      if (status === 'ACTIVE') {
        await endSessions(c.queries, id)
        await settleForAll(c, [newsOfDisabled(id)])
      }
      for (const workspace of await findWorkspaces(c.queries, id)) {
        await c.start(renewLeaveQuestions, { workspace })
        if (status === 'DISABLED') await tellOfDisabled(c, workspace, account)
      }
      await logOperation(c, {
        action: status === 'DISABLED' ? 'account.disabled' : 'account.enabled',
        summary:
          status === 'DISABLED'
            ? `The account of ${account.email} was disabled.`
            : `The account of ${account.email} was enabled.`,
        target: { type: 'User', id, name: account.name || account.email },
        changes: { status: [account.status, status] },
      })
      return { ...account, status }
    },
  )

  f.function('resetUserPassword', { input: one, access }, async ({ id }, c) => {
    const account = await findChangeable(id, c)
    await mailPasswordLink(c, id, 'recovery')
    await logOperation(c, {
      action: 'account.recovery',
      summary: `${account.email} got a link to a new password.`,
      target: { type: 'User', id, name: account.name || account.email },
    })
    return account
  })
}

/** Whoever owns the workspace has not asked for it here. */
const tellOfNewcomer = (c: Changing, workspace: string, newcomer: string) =>
  tellOwner(c, workspace, {
    type: 'MEMBER_ADDED',
    title: (t, name) => t('{0} is in {1} now', newcomer, name),
    message: t => t('Whoever runs Ririda has made the account. You can change its role, or remove it.'),
  })

/** Once they are back, nobody need remove them to go on. */
const newsOfDisabled = (account: string) => `disabled ${account}`

/** Nor does anybody there know why their colleague no longer comes. */
const tellOfDisabled = (c: Changing, workspace: string, { id, name, email }: AccountSummary) =>
  tellOwner(c, workspace, {
    type: 'MEMBER_DISABLED',
    group: newsOfDisabled(id),
    title: t => t('The account of {0} is disabled', name || email),
    message: t =>
      t(
        'Whoever runs Ririda has closed it. Others are asked about leave meanwhile. Remove them to hand over the rest.',
      ),
  })

interface Words {
  type: string
  group?: string
  title: (t: ReturnType<typeof textIn>, workspace: string) => string
  message: (t: ReturnType<typeof textIn>) => string
}

async function tellOwner(c: Changing, workspace: string, { type, group, title, message }: Words) {
  const { name, owner_email } = await c.systemIn(workspace).get('Workspace', workspace)
  await c.start(notify, {
    to: (await findPeople(c.queries, [owner_email])).map(({ id }) => id),
    event: 'approvals',
    type,
    title: inEachLanguage(language => title(textIn(language), name)),
    message: inEachLanguage(language => message(textIn(language))),
    url: '/Members',
    workspace,
    group,
  })
}
