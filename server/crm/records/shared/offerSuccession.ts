import type { Changing } from '#server/core/feature.ts'

interface Succession {
  /** The id of a lead. */
  from: string
  /** That of the deal which it has become. */
  to: string
}
type TakeAlong = (succession: Succession, c: Changing) => Promise<unknown>

const offered: TakeAlong[] = []

/** Says what a feature has of a lead that goes along when it becomes a deal. It stands in its `offerToSuccessor.ts`, found by its name. */
export const offerSuccession = (take: TakeAlong) => void offered.push(take)

export async function takeAlong(succession: Succession, c: Changing) {
  for (const take of offered) await take(succession, c)
}
