import { useRecord } from '#client/core/data/useRecord.ts'

interface Place {
  workspace_id?: string | null
  space_id?: string | null
  list_id?: string | null
}

/** Whether a task lies where work is planned in sprints: those of its space, or those of its list. */
export function useSprintUse({ workspace_id, space_id, list_id }: Place) {
  const options = { workspaceId: workspace_id ?? undefined }
  const { record: space } = useRecord('Space', space_id, options)
  const { record: list } = useRecord('List', list_id, options)
  const hasSprints = !!space?.scrum?.enabled
  return { hasSprints, hasPoints: hasSprints || !!list?.sprint_cycles?.length }
}
