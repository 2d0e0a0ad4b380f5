import type { RouteAgent, ServiceRoute } from '#common/crm/sales/routing/records.ts'

export const MOST_AGENTS = 100

/** An agent as somebody types them: each row stays what it is when others go. */
export interface AgentDraft extends Omit<RouteAgent, 'skills' | 'maxOpen'> {
  id: string
  skills: string
  maxOpen: number | null
}

const toTyped = (skills: readonly string[] = []) => skills.join(', ')
export const toSkills = (typed: string) =>
  typed
    .split(/[,،]/)
    .map(skill => skill.trim())
    .filter(Boolean)

/** What stands in the form, of a new one too. */
export const toRouteDraft = (now?: ServiceRoute) => ({
  labelFa: now?.labelFa ?? '',
  queueId: now?.queueId ?? '',
  requiredSkills: toTyped(now?.requiredSkills),
  availabilityMinutes: (now?.availabilityMinutes ?? 120) as number | null,
  agents: (now?.agents ?? []).map((agent): AgentDraft => ({
    ...agent,
    id: agent.email,
    skills: toTyped(agent.skills),
  })),
})

/** As it is saved, if nothing is missing. */
export function toRoute({
  labelFa,
  queueId,
  requiredSkills,
  availabilityMinutes,
  agents,
}: ReturnType<typeof toRouteDraft>): ServiceRoute | undefined {
  const known = agents.flatMap(({ email, skills, maxOpen, escalation }) =>
    email && maxOpen ? { email, skills: toSkills(skills), maxOpen, escalation } : [],
  )
  if (!queueId || !availabilityMinutes || !known.length || known.length < agents.length) return
  return {
    labelFa: labelFa.trim(),
    queueId,
    requiredSkills: toSkills(requiredSkills),
    availabilityMinutes,
    agents: known,
  }
}
