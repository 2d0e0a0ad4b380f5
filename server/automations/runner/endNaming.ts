import { isDeepStrictEqual } from 'node:util'
import { EMAIL_ONLY } from '#common/access/standing.ts'
import { parametersOf, stepOf } from '#common/automations/catalogue/actions.ts'
import { hasWays } from '#common/automations/model/conditionGroups.ts'
import type { AutomationAction } from '#common/automations/model/rule.ts'
import { groupBy } from '#common/core/groupBy.ts'
import type { RecordOf } from '#common/core/records.ts'
import { findRunningSteps, replaceSteps } from '#server/automations/queries.ts'
import { tellOfRules } from '#server/automations/runner/followLeavers.ts'
import { MOST_RULES } from '#server/automations/shared/ruleQuota.ts'
import type { Changing } from '#server/core/feature.ts'
import { findNamed } from '#server/core/reach/colleagues.ts'

type Rule = RecordOf<'AutomationRule'>

interface Gone {
  email: string
  /** They are still there, with their email alone. */
  hasEmail: boolean
}

/** Whoever is taken off a task can be so at any time. */
const takesOff = ({ type, params }: AutomationAction) => type.startsWith('remove_') || params.operation === 'remove'

/** The same steps, in which others named beside somebody do without them. Where there are none, `keeper` takes their place. */
function replaceNamed(steps: AutomationAction[], gone: Gone, keeper: string): AutomationAction[] {
  const isGone = (email: unknown) => typeof email === 'string' && email.trim().toLowerCase() === gone.email
  const without = (people: unknown[]) => {
    const others = people.filter(email => !isGone(email))
    return others.length ? others : [keeper]
  }
  const replace = (kind: string, value: unknown) => {
    if (kind === 'person') return isGone(value) ? keeper : value
    if (kind === 'people' && Array.isArray(value)) return value.some(isGone) ? without(value) : value
    if (kind !== 'peopleLines' || typeof value !== 'string') return value
    const people = value.split(/[\s,;]+/).filter(Boolean)
    return people.some(isGone) ? without(people).join('\n') : value
  }
  return steps.map(step => {
    const params = { ...step.params }
    if (hasWays(step.type))
      for (const way of ['then', 'otherwise'])
        if (Array.isArray(params[way])) params[way] = replaceNamed(params[way] as AutomationAction[], gone, keeper)
    if (takesOff(step) || (gone.hasEmail && stepOf(step.type)?.app === 'email')) return { ...step, params }
    for (const [name, { kind }] of parametersOf(step.type))
      if (name in params) params[name] = replace(kind, params[name])
    if (params.email !== step.params.email) delete params.emailLabel
    return { ...step, params }
  })
}

/** All words in what a step says, however deep. */
const wordsIn = (value: unknown): string[] => {
  if (typeof value === 'string') return value.toLowerCase().split(/[\s,;]+/)
  return value && typeof value === 'object' ? Object.values(value).flatMap(wordsIn) : []
}

/**
 * What rules gave to people as colleagues they give to others once these have left, are guests or have their email alone there: to whoever is
 * named beside them, or else looks after the rule, who hears of it. From then on somebody may name a guest on purpose.
 */
export async function endNaming(members: RecordOf<'WorkspaceMembership'>[], c: Changing) {
  const { workspace } = c.caller
  const rules = await c.asSystem.list('AutomationRule', { sort: 'name', limit: MOST_RULES })
  if (!rules.length) return
  const { owner_email } = await c.asSystem.get('Workspace', workspace)
  const gone = members.map(({ user_email, status, access_mode }) => ({
    email: user_email.toLowerCase(),
    hasEmail: status === 'active' && access_mode === EMAIL_ONLY.accessMode,
  }))
  // Some steps keep somebody's name, such as those that take them off, and texts.
  const findNamedIn = (steps: AutomationAction[]) => {
    const words = new Set(wordsIn(steps))
    return gone.filter(
      person => words.has(person.email) && !isDeepStrictEqual(replaceNamed(steps, person, owner_email), steps),
    )
  }
  const running = groupBy(
    await findRunningSteps(
      c.queries,
      rules.map(({ id }) => id),
    ),
    ({ rule }) => rule,
  )
  const told: { email: string; keeper: string; rule: Rule }[] = []
  for (const rule of rules) {
    const { id, owner_email: own, actions_json, draft_json } = rule
    const versions = [
      actions_json,
      draft_json?.actions_json ?? [],
      ...(running.get(id) ?? []).map(({ steps }) => steps),
    ]
    if (!versions.some(steps => findNamedIn(steps).length)) continue
    const keeper = (await findNamed(c.queries, workspace, own))?.standing ? own : owner_email
    const replaceIn = (steps: AutomationAction[]) =>
      findNamedIn(steps).reduce((others, person) => replaceNamed(others, person, keeper), steps)
    for (const { steps } of running.get(id) ?? [])
      if (findNamedIn(steps).length) replaceSteps(c.queries, id, steps, replaceIn(steps))
    await c.asSystem.update('AutomationRule', id, {
      actions_json: replaceIn(actions_json),
      ...(draft_json && { draft_json: { ...draft_json, actions_json: replaceIn(draft_json.actions_json) } }),
    })
    if (rule.is_active) told.push(...findNamedIn(actions_json).map(({ email }) => ({ email, keeper, rule })))
  }
  for (const same of groupBy(told, ({ email, keeper }) => `${email} ${keeper}`).values())
    await tellOfRules(
      c,
      same[0]!.email,
      'AUTOMATIONS_NAMING',
      same.map(({ rule }) => rule),
      same[0]!.keeper,
    )
}
