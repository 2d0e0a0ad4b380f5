import { useSyncExternalStore } from 'react'
import { createCounting } from '#client/core/data/createCounting.ts'
import { useActiveWorkspaceId } from '#client/core/session/useActiveWorkspaceId.ts'
import { useToday } from '#client/core/text/clock.ts'
import { useTimeZone } from '#client/core/text/useTimeZone.ts'
import { getWorkFigures } from '#client/dashboards/work/data.ts'
import { setWithLimit } from '#common/core/setWithLimit.ts'
import type { WorkFiguresRequest } from '#common/dashboards/figures/workFigures.ts'

const countWork = (request: WorkFiguresRequest) =>
  createCounting(async (isFresh, __onKnown) => ({
    figures: await getWorkFigures({ ...request, __fresh: isFresh, __onKnown }),
    countedAt: new Date(),
  }))

/** More than the lists whose figures anybody shows on one page. */
const MOST_OPEN = 60
const open = new Map<string, ReturnType<typeof countWork>>()

/** The same for all who show these figures. */
function openCounting(workspaceId: string, today: string, request: WorkFiguresRequest) {
  const place = JSON.stringify([workspaceId, today, request])
  const counting = open.get(place) ?? countWork(request)
  if (!open.has(place)) setWithLimit(open, place, counting, MOST_OPEN)
  return counting
}

/** How the work stands. Whoever comes back sees the last numbers at once. */
export function useWorkFigures(project: string) {
  const workspaceId = useActiveWorkspaceId()
  const request = { timeZone: useTimeZone(), ...(project && { project }) }
  const { subscribe, getSnapshot, reload } = openCounting(workspaceId, useToday(), request)
  return { ...useSyncExternalStore(subscribe, getSnapshot), reload }
}
