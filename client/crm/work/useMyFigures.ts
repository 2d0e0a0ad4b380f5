import { useSyncExternalStore } from 'react'
import { createCounting } from '#client/core/data/createCounting.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { getAccountId } from '#client/core/session/sessionUser.ts'
import { readToday } from '#client/core/text/clock.ts'
import * as functions from '#common/crm/work/functions.ts'

const { getMyCrmFigures } = callable(functions)

const createFigures = () =>
  createCounting(
    isFresh => getMyCrmFigures({ today: readToday(), __fresh: isFresh }),
    ['CrmRecord', 'CrmServiceCommitment'],
  )

let last: { of: string; figures: ReturnType<typeof createFigures> } | undefined

/** The sidebar and the page ask once together. Nothing of one person or workspace is left for another. */
function figuresOf(of: string) {
  if (last?.of !== of) last = { of, figures: createFigures() }
  return last.figures
}

/** How much waits for the person, counted again when records change. */
export function useMyFigures() {
  const { subscribe, getSnapshot } = figuresOf(`${getAccountId()} ${getActiveWorkspaceId()}`)
  return useSyncExternalStore(subscribe, getSnapshot).counted
}
