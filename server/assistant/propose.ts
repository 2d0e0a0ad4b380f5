import { z } from 'zod'
import type { ProposedAction } from '#common/assistant/runs.ts'
import type { Language } from '#common/core/text/language.ts'
import { actionBlocked } from '#server/assistant/errors.ts'
import { readPreferences } from '#server/assistant/readPreferences.ts'
import { findAction, type Seen } from '#server/assistant/shared/actions.ts'
import { wrongInput } from '#server/core/errors.ts'
import { type Changing, type Reading, replaceIn } from '#server/core/feature.ts'
import { accept } from '#server/core/inputs.ts'

const DAYS_TO_DECIDE = 7

/** What somebody would like the assistant to do, by the name of the kind and what it takes. */
export interface WantedAction {
  type: string
  payload: Record<string, unknown>
  /** What was observed when the person has read of it first: this is the same with something else changed. */
  seen?: Seen
  /** Nobody has asked for it in their own words: a press has to confirm it. */
  isUnasked?: boolean
}

/**
 * Says what this would do, so that a person can decide. Refuses what no feature offers, what it would not take, and what the
 * person does not let the assistant do. `reads`: as far as whoever wants it may look.
 */
export async function describeAction(
  { type, payload, seen }: WantedAction,
  c: Reading,
  language: Language,
  reads?: Pick<Reading, 'get'>,
) {
  const action = findAction(type)
  if (!action) throw wrongInput(`There is no action named ${type}.`)
  await checkAllowed(c, action)
  const data = accept(z.object(action.payload), payload)
  const looking = replaceIn(c, { get: reads?.get ?? c.get })
  return {
    type,
    category: action.category,
    title: await action.describe(data, looking, language),
    payload: data,
    ...(action.observe && { seen: { ...(await action.observe(data, looking)), ...seen } }),
  }
}

export async function checkAllowed(c: Reading, { category }: Pick<ProposedAction, 'category'>) {
  const { blockedActions } = await readPreferences(c)
  if (blockedActions.includes(category)) throw actionBlocked()
}

interface Proposing {
  actions: WantedAction[]
  language: Language
  /** The conversation in which it is made. */
  session?: string
}

/** Puts something to whoever is calling, who alone can let it happen. */
export async function propose(c: Changing, { actions, language, session }: Proposing) {
  const described = []
  for (const action of actions) {
    const { isUnasked } = action
    described.push({ ...(await describeAction(action, c, language)), ...(isUnasked && { isUnasked }) })
  }
  return c.asSystem.create('AssistantProposal', {
    assistant_session_id: session,
    status: 'PENDING',
    actions: described,
    language,
    expires_at: new Date(Date.now() + DAYS_TO_DECIDE * 86_400_000).toISOString(),
  })
}
