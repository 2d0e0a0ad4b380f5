import { textIn } from '#server/automations/copy.ts'
import { managesRules } from '#server/automations/rules/saveRule.ts'
import { ruleAddress } from '#server/automations/shared/ruleAddress.ts'
import { findPeople } from '#server/core/accounts/accounts.ts'
import type { Follower } from '#server/core/feature.ts'
import { inEachLanguage, notify } from '#server/notifications/shared/notify.ts'

const MOST_NAMES = 10

/** Rules stop that run as somebody who has left. Whoever has removed them reads which, or the owner if they could not change that. */
export const followLeavers: Follower<'WorkspaceMembership'> = async (changes, c) => {
  for (const { id, workspaceId: workspace, action } of changes) {
    if (action !== 'updated') continue
    const inside = c.systemIn(workspace)
    const [left] = await inside.list('WorkspaceMembership', { query: { id, status: 'deactivated' } })
    if (!left) continue
    const query = { run_as_user_email: left.user_email, is_active: true }
    const rules = await inside.list('AutomationRule', { query, sort: 'name', limit: 1000 })
    if (!rules.length) continue
    const { owner_email } = await inside.get('Workspace', workspace)
    const people = await findPeople(c.queries, [left.user_email, owner_email])
    const isKnown = c.caller.account && c.caller.email !== left.user_email && managesRules(c.caller)
    const to = isKnown ? c.caller.account : people.find(({ email }) => email === owner_email)?.id
    if (!to) continue
    const who = people.find(({ email }) => email === left.user_email)?.full_name || left.user_email
    const names = rules.slice(0, MOST_NAMES).map(({ name }) => name)
    await c.start(notify, {
      to: [to],
      event: 'approvals',
      type: 'AUTOMATIONS_STOPPED',
      title: inEachLanguage(language => textIn(language)('Automations that ran as {0} have stopped', who)),
      message: inEachLanguage(language =>
        textIn(language)(
          'Choose somebody else for them: {0}',
          names.join(', ') + (rules.length > MOST_NAMES ? ' …' : ''),
        ),
      ),
      url: rules.length > 1 ? '/Automations' : ruleAddress(rules[0]!),
      workspace,
    })
  }
}
