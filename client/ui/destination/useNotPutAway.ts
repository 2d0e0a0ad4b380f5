import { useMemo } from 'react'
import { usePlaces } from '#client/ui/destination/usePlaces.ts'
import { findPutAway, notPutAway } from '#common/spaces/putAway.ts'

/** Leaves out what lies in archived places. */
export function useNotPutAway() {
  const { lists, folders, spaces } = usePlaces()
  return useMemo(() => notPutAway(findPutAway(lists, folders, spaces)), [lists, folders, spaces])
}
