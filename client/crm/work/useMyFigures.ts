import { useSyncExternalStore } from 'react'
import { createCounting } from '#client/core/data/createCounting.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { getAccountId } from '#client/core/session/sessionUser.ts'
import { useCrmToday } from '#client/crm/foundation/shared/useCrmToday.ts'
import * as functions from '#common/crm/work/functions.ts'

const { getMyCrmFigures } = callable(functions)

const createFigures = (today: string) =>
  createCounting(isFresh => getMyCrmFigures({ today, __fresh: isFresh }), ['CrmRecord', 'CrmServiceCommitment'])

let last: { of: string; byDay: Map<string, ReturnType<typeof createFigures>> } | undefined

/** The sidebar and the page ask once together. Nothing of one person or workspace is left for another. */
function figuresOf(of: string, today: string) {
  if (last?.of !== of) last = { of, byDay: new Map() }
  const figures = last.byDay.get(today) ?? createFigures(today)
  last.byDay.set(today, figures)
  return figures
}

/** How much waits for the person, counted again when records change. */
export function useMyFigures() {
  const { subscribe, getSnapshot } = figuresOf(`${getAccountId()} ${getActiveWorkspaceId()}`, useCrmToday())
  return useSyncExternalStore(subscribe, getSnapshot).counted
}
