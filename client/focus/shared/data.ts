import { dispatchAppEvent } from '#client/core/data/changes.ts'
import { newClientRequestId } from '#client/core/data/newClientRequestId.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import { activeSession } from '#common/focus/focusRules.ts'
import * as functions from '#common/focus/functions.ts'
import type { FocusChange } from '#common/focus/functions.ts'

const { changeFocus: send, ...calls } = callable(functions)
export const { getFocusState, previewFocus, getFocusAvailability, notifyAnyway, saveFocusPolicy } = calls

/** The last change that nobody knows of whether it has arrived. */
let pending = { body: '', requestId: '' }

/** Changes how the person focuses, on all their devices. Whoever sends the same again does nothing twice. */
export async function changeFocus(change: Omit<FocusChange, 'requestId'>) {
  const body = JSON.stringify(change)
  if (pending.body !== body) pending = { body, requestId: newClientRequestId('focus') }
  const state = await send({ ...change, requestId: pending.requestId })
  pending = { body: '', requestId: '' }
  const focus = activeSession(state.session) ? state.session : null
  dispatchAppEvent('ririda:profile-updated', { user: { focus } })
  return state
}
