import { dispatchAppEvent } from '#client/core/data/changes.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import { asRequest } from '#client/core/requests/asRequest.ts'
import { activeSession } from '#common/focus/focusRules.ts'
import * as functions from '#common/focus/functions.ts'
import type { FocusChange } from '#common/focus/functions.ts'

const { changeFocus: send, ...calls } = callable(functions)
export const { getFocusState, previewFocus, getFocusAvailability, notifyAnyway, saveFocusPolicy } = calls

const sendOnce = asRequest('FOCUS', send)

/** Changes how the person focuses, on all their devices. */
export async function changeFocus(change: FocusChange) {
  const state = await sendOnce(change)
  const focus = activeSession(state.session) ? state.session : null
  dispatchAppEvent('ririda:profile-updated', { user: { focus } })
  return state
}
