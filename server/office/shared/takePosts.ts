import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import type { Changing } from '#server/core/feature.ts'

/** The business roles of the workspace, and who holds them, are changed by nobody else until this is over. */
export const takePosts = (c: Changing) => waitForTurn(c.queries, `business roles of ${c.caller.workspace}`)
