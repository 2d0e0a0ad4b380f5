import { useRecords } from '#client/core/data/useRecords.ts'

/** The sprints of a space, the latest first. */
export const useSprints = (spaceId: string | null | undefined, workspaceId?: string) =>
  useRecords('Sprint', spaceId ? { query: { space_id: spaceId }, sort: '-start_date', limit: 1000 } : null, {
    workspaceId,
  })
