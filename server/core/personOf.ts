import type { Context } from '#server/core/feature.ts'
import { networkOf } from '#server/core/networkOf.ts'

/** By whose doing something takes time or room: whoever is not signed in is one with all others of their network. */
export const personOf = ({ caller, origin }: Pick<Context, 'caller' | 'origin'>) =>
  caller.starter || caller.account || networkOf(origin.address)
