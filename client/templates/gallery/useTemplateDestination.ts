import { useSearchParams } from 'react-router'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { usePlaces } from '#client/ui/destination/usePlaces.ts'

/** Where something new goes: the place that the address names, or the first space in which there may be more. */
export function useTemplateDestination() {
  const [address] = useSearchParams()
  const places = usePlaces()
  const workspaceId = getActiveWorkspaceId() ?? ''
  const home = address.get('workspace_id')
  const wanted = places.folders.find(({ id }) => id === address.get('folder_id'))
  const spaceId = address.get('space_id') ?? wanted?.space_id
  const spaces = places.spaces.filter(({ is_archived, is_read_only }) => !is_archived && !is_read_only)
  const space = spaceId ? spaces.find(({ id }) => id === spaceId) : spaces[0]
  return {
    workspaceId,
    /** The address is about another workspace. */
    isElsewhere: !!home && home !== workspaceId,
    spaces,
    space,
    folder: wanted?.space_id === space?.id ? wanted : undefined,
    listId: address.get('list_id') ?? undefined,
    isLoading: places.isLoading,
    error: places.error,
    reload: places.reload,
  }
}
