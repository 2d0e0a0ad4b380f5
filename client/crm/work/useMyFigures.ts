import { useState, useSyncExternalStore } from 'react'
import { createCounting } from '#client/core/data/createCounting.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import { toDayKey } from '#common/core/days.ts'
import * as functions from '#common/crm/work/functions.ts'

const { getMyCrmFigures } = callable(functions)

const createFigures = () =>
  createCounting(isFresh => getMyCrmFigures({ today: toDayKey(new Date()), __fresh: isFresh }), ['CrmRecord'])

/** How much waits for the person, counted again when records change. */
export function useMyFigures() {
  const [{ subscribe, getSnapshot }] = useState(createFigures)
  return useSyncExternalStore(subscribe, getSnapshot).counted
}
