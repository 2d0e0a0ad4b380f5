import { useLocation } from 'react-router'
import { usePlaces } from '#client/ui/destination/usePlaces.ts'
import type { RecordOf } from '#common/core/records.ts'

const names: Record<string, string[]> = { '/ListView': ['list_id'], '/SpaceDetail': ['folder_id', 'space_id'] }

/** The list, folder or space whose page is open, and what it lies in. */
export function useCurrentPlace(workspaceId?: string) {
  const { pathname, search } = useLocation()
  const { folders, lists } = usePlaces(workspaceId)
  const address = new URLSearchParams(search)
  const id = names[pathname]?.map(name => address.get(name)).find(Boolean) ?? ''
  const place: Partial<RecordOf<'List'>> | undefined = [...lists, ...folders].find(each => each.id === id)
  return { id, spaceId: place?.space_id, folderId: place?.folder_id }
}
