import { useMemo } from 'react'
import { usePlaces } from '#client/ui/destination/usePlaces.ts'
import { nameApart } from '#common/spaces/nameApart.ts'

interface Shown {
  workspaceId?: string
  /** All are in this one, and people know that. */
  spaceId?: string
}

/** What the lists of a workspace are called where they stand without the places around them, by their ids. */
export function useListNames({ workspaceId, spaceId }: Shown = {}) {
  const { spaces, folders, lists } = usePlaces(workspaceId)
  return useMemo(
    () =>
      spaceId
        ? nameApart(
            lists.filter(list => list.space_id === spaceId),
            folders,
          )
        : nameApart(lists, [...spaces, ...folders]),
    [spaces, folders, lists, spaceId],
  )
}
