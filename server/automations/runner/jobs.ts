import type { Changing } from '#server/core/feature.ts'
import { job } from '#server/core/jobs/jobs.ts'

interface Place {
  workspace: string
}

/** Does the steps of a workspace's runs, one after the other. */
export const runRules = job<Place>('runRules', { mostAtOnce: 5, isOfPeople: true })

/** Ask services outside what steps want of them, one after the other for each workspace. */
export const callServices = job<Place>('callServices', { mostAtOnce: 10, isOfPeople: true })
export const callModels = job<Place>('callModels', { isLong: true })

export const askServices = (c: Changing, workspace: string, isLong: boolean) =>
  c.start(isLong ? callModels : callServices, { workspace })

/** Goes on with all that a workspace has left to do. */
export async function wake(c: Changing, workspace: string) {
  for (const each of [runRules, callServices, callModels]) await c.start(each, { workspace })
}
