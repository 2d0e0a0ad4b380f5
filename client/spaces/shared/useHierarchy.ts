import { useMemo } from 'react'
import { arrangePlaces } from '#client/spaces/shared/arrangePlaces.ts'
import { usePlaces } from '#client/ui/destination/usePlaces.ts'

/** The spaces of a workspace with their folders and lists, kept up to date. Whoever shows them shares one reading. */
export function useHierarchy(workspaceId?: string) {
  const { spaces, folders, lists, ...reading } = usePlaces(workspaceId)
  const arranged = useMemo(() => arrangePlaces({ spaces, folders, lists }), [spaces, folders, lists])
  // Without their spaces, all lists would stand there as if they had been shared by themselves.
  return { ...arranged, ...reading, ...(reading.unread.spaces && { shared: [] }) }
}
