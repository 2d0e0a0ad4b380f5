import { useSyncExternalStore } from 'react'
import { createCounting } from '#client/core/data/createCounting.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import { useActiveWorkspaceId } from '#client/core/session/useActiveWorkspaceId.ts'
import { useToday } from '#client/core/text/clock.ts'
import * as functions from '#common/home/functions.ts'

const { getWorkOverview } = callable(functions)

const countOf = (today: string) =>
  createCounting((isFresh, __onKnown) => getWorkOverview({ today, __fresh: isFresh, __onKnown }))
let open = { place: '', counting: countOf('') }

/** The counts of one day in one workspace, the same for all who show them. */
function countWork(workspaceId: string, today: string) {
  const place = `${workspaceId} ${today}`
  if (open.place !== place) open = { place, counting: countOf(today) }
  return open.counting
}

const notFollowed = () => () => {}
const nothing: ReturnType<ReturnType<typeof countOf>['getSnapshot']> = {}
const readNothing = () => nothing

/** How much there is to do in the open workspace: for this person, and in each list. Nothing is counted that is not wanted. */
export function useWorkOverview(isWanted = true) {
  const today = useToday()
  const workspaceId = useActiveWorkspaceId()
  const { subscribe, getSnapshot, reload } = countWork(workspaceId, today)
  const { counted: overview, error } = useSyncExternalStore(
    isWanted ? subscribe : notFollowed,
    isWanted ? getSnapshot : readNothing,
  )
  return { overview, error, reload }
}
