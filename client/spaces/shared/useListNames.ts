import { useMemo } from 'react'
import { usePlaces } from '#client/ui/destination/usePlaces.ts'
import { nameApart } from '#common/spaces/nameApart.ts'

/** What the lists of a workspace are called where they stand without their spaces around them, by their ids. */
export function useListNames(workspaceId?: string) {
  const { spaces, folders, lists } = usePlaces(workspaceId)
  return useMemo(() => nameApart(lists, [...spaces, ...folders]), [spaces, folders, lists])
}
