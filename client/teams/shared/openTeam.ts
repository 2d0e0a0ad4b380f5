import { createDialog } from '#client/ui/kit/createDialog.ts'

export interface OpenedTeam {
  id: string
  /** The active one unless another is named. */
  workspaceId?: string | null
}

/** Shows who is in a team, over any page: the page of all teams is for those who manage them. */
export const openTeam = createDialog<OpenedTeam>(() => import('#client/teams/TeamCard.tsx'))
