import type { VersionedDefinition, VersionOf } from '#common/crm/configuration/definitions.ts'

/** Why somebody gets a ticket: at first, from whoever has it, or from somebody who needs help with it. */
export const ROUTE_MODES = ['ASSIGN', 'HANDOFF', 'ESCALATE'] as const
export type RouteMode = (typeof ROUTE_MODES)[number]

export interface RouteAgent {
  email: string
  skills: string[]
  /** So many open tickets they can have. */
  maxOpen: number
  /** They take over what is too much for others. */
  escalation: boolean
}

/** Who can get the tickets of a queue. */
export interface ServiceRoute {
  labelFa: string
  queueId: string
  /** All of these an agent needs. */
  requiredSkills: string[]
  /** For so long it counts what somebody has said of themselves. */
  availabilityMinutes: number
  agents: RouteAgent[]
}

/** Why somebody can not get a ticket. */
export const ROUTE_REASONS = [
  'CURRENT_CRM_UNAVAILABLE',
  'SKILLS',
  'OFFLINE',
  'STALE_AVAILABILITY',
  'UNAVAILABLE',
  'CAPACITY',
  'CURRENT_OWNER',
  'ESCALATION',
] as const
export type RouteReason = (typeof ROUTE_REASONS)[number]

/** How people can be reached, as they have said themselves. */
export type AgentAvailability = 'AVAILABLE' | 'LIMITED' | 'UNAVAILABLE' | 'UNKNOWN'

export interface RouteCandidate {
  email: string
  skills: string[]
  /** How many other open tickets they have. */
  open: number
  maxOpen: number
  isOnline: boolean
  lastSeenAt?: string
  availability: AgentAvailability
  availabilityAt?: string
  reasons: RouteReason[]
}

export interface RouteResult {
  mode: RouteMode
  /** Missing if nobody can have it. */
  selected?: string
  candidates: RouteCandidate[]
}

declare module '#common/core/records.ts' {
  interface Records {
    CrmServiceRoute: VersionedDefinition & { current: ServiceRoute | null }
    CrmServiceRouteVersion: VersionOf<ServiceRoute>
    /** When somebody last got a ticket. */
    CrmAgentTurn: { email: string; got_at: string }
  }
}

declare module '#common/crm/sales/evaluations/records.ts' {
  interface EvaluationResults {
    SERVICE_ROUTE: RouteResult
  }
}
