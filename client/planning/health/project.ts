/** Of what the health centre speaks, and whether the person may change it. */
export interface Project {
  workspaceId: string | undefined
  /** What belongs to a space itself has no list. */
  place: { space_id: string; list_id: string | null }
  canEdit: boolean
}
