/** Who in a workspace may disturb somebody who focuses. */
export interface FocusPolicy {
  owners: boolean
  admins: boolean
  /** For the people of their teams. */
  teamLeads: boolean
  /** The ids of further roles. */
  roles: string[]
  /** They have to say why. */
  requireReason: boolean
  /** So long they wait before they disturb the same person again. */
  cooldownMinutes: number
}

export const usualPolicy: FocusPolicy = {
  owners: true,
  admins: true,
  teamLeads: true,
  roles: [],
  requireReason: true,
  cooldownMinutes: 15,
}

/** Somebody who wants to disturb a colleague, as they stand in the workspace. */
export interface FocusAsker {
  isOwner: boolean
  isAdmin: boolean
  /** Leads a team to which the other belongs. */
  isLead: boolean
  role?: string | null
}

export const mayDisturb = (policy: FocusPolicy, { isOwner, isAdmin, isLead, role }: FocusAsker) =>
  (policy.owners && isOwner) ||
  (policy.admins && isAdmin) ||
  (policy.teamLeads && isLead) ||
  (!!role && policy.roles.includes(role))
