import { useMemo } from 'react'
import { usePlaces } from '#client/ui/destination/usePlaces.ts'
import { nameApart } from '#common/spaces/nameApart.ts'

/** What the lists of the workspace are called where they stand without their spaces around them, by their ids. */
export function useListNames() {
  const { spaces, folders, lists } = usePlaces()
  return useMemo(() => {
    const isShown = ({ is_archived }: { is_archived?: boolean }) => !is_archived
    return nameApart(lists.filter(isShown), [...spaces, ...folders])
  }, [spaces, folders, lists])
}
