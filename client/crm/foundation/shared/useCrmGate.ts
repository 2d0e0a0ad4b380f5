import { useSyncExternalStore } from 'react'
import { callable } from '#client/core/data/serverFunctions.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { getAccountId } from '#client/core/session/sessionUser.ts'
import { createCrmGate } from '#client/crm/foundation/shared/createCrmGate.ts'
import * as functions from '#common/crm/foundation/functions.ts'

const { getCrmAccess } = callable(functions, {})

let last: { of: string; gate: ReturnType<typeof createCrmGate> } | undefined

/** Nothing of one person or workspace is left for another. */
function gateOf(of: string) {
  if (last?.of !== of) last = { of, gate: createCrmGate(() => getCrmAccess({ __fresh: true })) }
  return last.gate
}

/** Whether the person may see customers right now, and what else they may do with them. */
export function useCrmGate() {
  const { subscribe, getSnapshot, check, wait } = gateOf(`${getAccountId()} ${getActiveWorkspaceId()}`)
  return { ...useSyncExternalStore(subscribe, getSnapshot), check, wait }
}
