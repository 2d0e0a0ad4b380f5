import type {
  AgentAvailability,
  RouteCandidate,
  RouteMode,
  RouteReason,
  RouteResult,
  ServiceRoute,
} from '#common/crm/sales/routing/records.ts'

/** What is known of an agent right now. */
export interface AgentState {
  /** They use the CRM. */
  isThere: boolean
  isOnline: boolean
  lastSeenAt?: string
  availability: AgentAvailability
  /** When they have said so. */
  availabilityAt?: string
  /** How many other open tickets they have. */
  open: number
  /** When they got the newest of these. */
  lastGotAt?: string
}

const gone: AgentState = { isThere: false, isOnline: false, availability: 'UNKNOWN', open: 0 }

/** "Coin unit " and "coin unit" are the same. */
const skill = (text: string) => text.trim().toLowerCase()

interface Routing {
  mode: RouteMode
  /** Who has the ticket. */
  owner: string
  now: string
}

/**
 * Who is to get a ticket: of all who can have it the one with the smallest part of their maximum, and of several such whoever has got one
 * longest ago. It says of all others why they can not.
 */
export function routeTicket(
  {
    requiredSkills,
    availabilityMinutes,
    agents,
  }: Pick<ServiceRoute, 'requiredSkills' | 'availabilityMinutes' | 'agents'>,
  stateOf: ReadonlyMap<string, AgentState>,
  { mode, owner, now }: Routing,
): RouteResult {
  const freshSince = new Date(Date.parse(now) - availabilityMinutes * 60_000).toISOString()
  const all = agents.map(({ email, skills, maxOpen, escalation }) => {
    const state = stateOf.get(email) ?? gone
    const { isThere, isOnline, lastSeenAt, availability, availabilityAt, open } = state
    const known = skills.map(skill)
    const isFresh = availability !== 'UNKNOWN' && (availabilityAt ?? '') >= freshSince
    const rules: Record<RouteReason, boolean> = {
      CURRENT_CRM_UNAVAILABLE: !isThere,
      SKILLS: requiredSkills.some(each => !known.includes(skill(each))),
      OFFLINE: !isOnline,
      STALE_AVAILABILITY: !isFresh && availability !== 'UNAVAILABLE',
      UNAVAILABLE: availability === 'UNAVAILABLE',
      CAPACITY: open >= maxOpen,
      CURRENT_OWNER: mode !== 'ASSIGN' && email === owner,
      ESCALATION: mode === 'ESCALATE' && !escalation,
    }
    const reasons = (Object.keys(rules) as RouteReason[]).filter(reason => rules[reason])
    const candidate: RouteCandidate = {
      email,
      skills,
      open,
      maxOpen,
      isOnline,
      lastSeenAt,
      availability,
      availabilityAt,
      reasons,
    }
    return { candidate, load: open / maxOpen, lastGotAt: state.lastGotAt ?? '' }
  })
  const [first] = all
    .filter(({ candidate }) => !candidate.reasons.length)
    .toSorted((one, other) => one.load - other.load || one.lastGotAt.localeCompare(other.lastGotAt))
  return { mode, selected: first?.candidate.email, candidates: all.map(({ candidate }) => candidate) }
}
