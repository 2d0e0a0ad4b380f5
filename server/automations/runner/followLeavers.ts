import type { Standing } from '#common/access/standing.ts'
import { groupBy } from '#common/core/groupBy.ts'
import type { RecordOf } from '#common/core/records.ts'
import { someNames } from '#common/core/text/someNames.ts'
import { textIn } from '#server/automations/copy.ts'
import { managesRules } from '#server/automations/rules/saveRule.ts'
import { isShutOut } from '#server/automations/runner/isShutOut.ts'
import { lacksCustomers } from '#server/automations/runner/lacksCustomers.ts'
import { openPeople } from '#server/automations/runner/openPersonOf.ts'
import { ruleAddress } from '#server/automations/shared/ruleAddress.ts'
import { findPeople } from '#server/core/accounts/accounts.ts'
import type { Changing, Follower } from '#server/core/feature.ts'
import { findFormer, findLeavers, findRegraded } from '#server/core/reach/findLeavers.ts'
import { readFormerOwners } from '#server/core/reach/followClosed.ts'
import { inEachLanguage, notify } from '#server/notifications/shared/notify.ts'

const MOST_RULES = 5000

/**
 * Rules stop that run as somebody who has left, or who has lost what these need. Whoever has done that reads which, or the owner if they could
 * not change it.
 */
export const followLeavers: Follower<'WorkspaceMembership'> = async (changes, c) => {
  const leavers = await findLeavers(changes, c)
  const rules = leavers.length ? await listActive(c) : []
  for (const { user_email } of leavers) {
    const stopped = rules.filter(rule => rule.run_as_user_email === user_email)
    await tellOfRules(c, user_email, 'AUTOMATIONS_STOPPED', stopped)
  }
  const regraded = await findRegraded(changes, c)
  await tellOfLosses(regraded, c, ({ id }) =>
    findFormer(
      changes.find(change => change.id === id)!,
      c,
    ),
  )
}

/** The same for all who have a role that allows less from now on. */
export const followRoles: Follower<'Role'> = async (changes, c) => {
  const role_id = changes.flatMap(({ id, changed }) => (changed.preset || changed.permissions ? id : []))
  if (!role_id.length) return
  const query = { role_id, status: 'active' } as const
  await tellOfLosses(await c.asSystem.list('WorkspaceMembership', { query, limit: 100_000 }), c)
}

/** The same for whoever has given the workspace back: as its owner they had everything that rules need. */
export const followFormerOwner: Follower<'Workspace'> = async (changes, c) => {
  const { regraded } = await readFormerOwners(changes, c)
  await tellOfLosses(
    regraded.map(({ member }) => member),
    c,
  )
}

/** What they had made goes on in the names of others, and they do not look after it any more. */
export async function tellOfOrphans(members: RecordOf<'WorkspaceMembership'>[], c: Changing) {
  const rules = groupBy(await listActive(c), rule => rule.owner_email)
  for (const { user_email } of members) {
    const orphans = rules.get(user_email)?.filter(rule => rule.run_as_user_email !== user_email) ?? []
    await tellOfRules(c, user_email, 'AUTOMATIONS_GO_ON', orphans)
  }
}

async function tellOfLosses(
  members: RecordOf<'WorkspaceMembership'>[],
  c: Changing,
  findBefore?: (member: RecordOf<'WorkspaceMembership'>) => Promise<Standing | null>,
) {
  if (!members.length) return
  const emails = new Set(members.map(({ user_email }) => user_email))
  const rules = (await listActive(c)).filter(rule => emails.has(rule.run_as_user_email))
  const find = openPeople(c, c.caller.workspace)
  for (const [email, theirs] of groupBy(rules, rule => rule.run_as_user_email)) {
    const person = await find(email)
    const before = await findBefore?.(members.find(({ user_email }) => user_email === email)!)
    const stopped: typeof rules = []
    for (const rule of theirs)
      if ((!findBefore || hasLost(before, person?.caller, rule)) && (!person || (await isShutOut(person, rule))))
        stopped.push(rule)
    await tellOfRules(c, email, 'AUTOMATIONS_STOPPED', stopped)
  }
}

/** Whether a change has taken something from them that a rule may need: of what they lacked before, people have heard. */
function hasLost(
  before: Standing | null | undefined,
  now: Changing['caller'] | undefined,
  rule: RecordOf<'AutomationRule'>,
) {
  if (!before || lacksCustomers(before, rule)) return false
  if (!now || lacksCustomers(now, rule) || before.standing !== now.standing) return true
  return before.principals.some(name => !now.principals.includes(name))
}

const listActive = (c: Changing) =>
  c.asSystem.list('AutomationRule', {
    query: { is_active: true, approval_status: 'APPROVED' },
    sort: 'name',
    limit: MOST_RULES,
  })

const texts = {
  AUTOMATIONS_STOPPED: ['Automations that ran as {0} have stopped', 'Choose somebody else for them: {0}'],
  AUTOMATIONS_NAMING: ['Automations no longer name {0} in their steps', 'Choose somebody else for them: {0}'],
  AUTOMATIONS_GO_ON: ['Automations of {0} go on in the names of others', 'Look whether they should: {0}'],
} as const

/** `keeper`: who alone hears of it, by email. */
export async function tellOfRules(
  c: Changing,
  gone: string,
  type: keyof typeof texts,
  rules: RecordOf<'AutomationRule'>[],
  keeper?: string,
) {
  if (!rules.length) return
  const { workspace } = c.caller
  const { owner_email } = await c.asSystem.get('Workspace', workspace)
  const other = keeper ?? owner_email
  const people = await findPeople(c.queries, [gone, other])
  const isKnown = !keeper && c.caller.account && c.caller.email !== gone && managesRules(c.caller)
  const by = isKnown ? c.caller.account : undefined
  const told = people.find(({ email }) => email === other)?.id
  // These may run as the owner, whoever has removed their maker.
  const to = new Set(type === 'AUTOMATIONS_GO_ON' ? [by, told] : [by ?? told])
  const who = people.find(({ email }) => email === gone)?.full_name || gone
  const [title, message] = texts[type]
  const names = someNames(rules.map(({ name }) => name))
  await c.start(notify, {
    to: [...to].flatMap(account => account ?? []),
    event: 'approvals',
    type,
    title: inEachLanguage(language => textIn(language)(title, who)),
    message: inEachLanguage(language => textIn(language)(message, names)),
    url: rules.length > 1 ? '/Automations' : ruleAddress(rules[0]!),
    workspace,
  })
}
