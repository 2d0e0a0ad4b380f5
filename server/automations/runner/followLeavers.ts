import { textIn } from '#server/automations/copy.ts'
import { managesRules } from '#server/automations/rules/saveRule.ts'
import { ruleAddress } from '#server/automations/shared/ruleAddress.ts'
import { findPeople } from '#server/core/accounts/accounts.ts'
import type { Follower } from '#server/core/feature.ts'
import { findLeavers } from '#server/core/reach/findLeavers.ts'
import { inEachLanguage, notify } from '#server/notifications/shared/notify.ts'

const MOST_NAMES = 10
const MOST_RULES = 5000

/** All words in what a step says, however deep. */
const wordsIn = (value: unknown): string[] => {
  if (typeof value === 'string') return value.toLowerCase().split(/[\s,;]+/)
  return value && typeof value === 'object' ? Object.values(value).flatMap(wordsIn) : []
}

/**
 * Rules stop that run as somebody who has left, and others still name them in their steps. Whoever has removed them reads which, or the
 * owner if they could not change that.
 */
export const followLeavers: Follower<'WorkspaceMembership'> = async (changes, c) => {
  const { workspace } = c.caller
  const inside = c.asSystem
  for (const left of await findLeavers(changes, c)) {
    const rules = await inside.list('AutomationRule', { query: { is_active: true }, sort: 'name', limit: MOST_RULES })
    const email = left.user_email.toLowerCase()
    const stopped = rules.filter(rule => rule.run_as_user_email === left.user_email)
    const naming = rules.filter(rule => !stopped.includes(rule) && wordsIn(rule.actions_json).includes(email))
    if (!stopped.length && !naming.length) continue
    const { owner_email } = await inside.get('Workspace', workspace)
    const people = await findPeople(c.queries, [left.user_email, owner_email])
    const isKnown = c.caller.account && c.caller.email !== left.user_email && managesRules(c.caller)
    const to = isKnown ? c.caller.account : people.find(({ email }) => email === owner_email)?.id
    if (!to) continue
    const who = people.find(({ email }) => email === left.user_email)?.full_name || left.user_email
    const tell = async (type: string, title: Parameters<ReturnType<typeof textIn>>[0], about: typeof rules) => {
      if (!about.length) return
      const names = about.slice(0, MOST_NAMES).map(({ name }) => name)
      await c.start(notify, {
        to: [to],
        event: 'approvals',
        type,
        title: inEachLanguage(language => textIn(language)(title, who)),
        message: inEachLanguage(language =>
          textIn(language)(
            'Choose somebody else for them: {0}',
            names.join(', ') + (about.length > MOST_NAMES ? ' …' : ''),
          ),
        ),
        url: about.length > 1 ? '/Automations' : ruleAddress(about[0]!),
        workspace,
      })
    }
    await tell('AUTOMATIONS_STOPPED', 'Automations that ran as {0} have stopped', stopped)
    await tell('AUTOMATIONS_NAMING', 'Automations still name {0} in their steps', naming)
  }
}
