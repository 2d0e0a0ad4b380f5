import { useContext, useSyncExternalStore } from 'react'
import { createListeners } from '#client/core/createListeners.ts'
import { dispatchAppEvent, emitEntityChange } from '#client/core/data/changes.ts'
import { request } from '#client/core/http/httpClient.ts'
import { hasPage } from '#client/core/navigation/pageRegistry.ts'
import { isNativeShell } from '#client/core/session/isNativeShell.ts'
import { AuthContext } from '#client/core/session/useAuth.ts'
import type { Account } from '#common/account/session.ts'

// The simple view has a plain home in place of the usual one, and tabs in place of rail and sidebar. Which view somebody has
// chosen comes with their account, so the first thing they see is the right one.

type Person = Pick<Account, 'id' | 'simple_view_available' | 'simple_view'>

interface Saved {
  revision: number
  value: unknown
  introduction?: { revision: number; value: unknown }
}

const listeners = createListeners()
let state = { isBusy: false, showsHint: false }

function show(change: Partial<typeof state>) {
  state = { ...state, ...change }
  listeners.tell()
}

/** A phone has its own way of being simple. A narrow window is none. */
const isPhone = () => isNativeShell() || /Android|iPhone|iPad|Mobile/.test(navigator.userAgent)

export function readSimpleView(user: Person | null | undefined) {
  const available = !!user?.simple_view_available && !isPhone() && hasPage('SimpleDashboard')
  const { mode, introduction } = user?.simple_view ?? {}
  return {
    /** Whether the person can choose between the two views here. */
    available,
    /** Whether they are in the simple one. */
    enabled: available && mode?.value !== false,
    /** They have never been asked which they want. */
    needsIntroduction: available && introduction?.value !== true,
  }
}

/** Whether somebody is in the simple view, and whether that is being changed right now. */
export function useSimpleView() {
  const user = useContext(AuthContext)?.user
  const { isBusy, showsHint } = useSyncExternalStore(listeners.subscribe, () => state)
  const view = readSimpleView(user)
  return {
    ...view,
    busy: isBusy,
    /** The person has just chosen, and does not know yet where to choose again. */
    showSwitchHint: view.available && showsHint && !view.needsIntroduction,
    /** Goes to the simple view, or back to the advanced one, on all devices of the person. Rejects if it stays as it was. */
    setEnabled: (value: boolean, options?: { showSwitchHint?: boolean }) => setEnabled(user!, value, options),
  }
}

export const dismissSwitchHint = () => show({ showsHint: false })

async function setEnabled({ id, simple_view }: Person, value: boolean, { showSwitchHint = false } = {}) {
  const { mode, introduction } = simple_view ?? {}
  const isFirst = introduction?.value !== true
  show({ isBusy: true })
  try {
    const saved = await request<Saved>('PUT', '/auth/simple-view/mode', {
      revision: mode?.revision ?? 0,
      value,
      introduction: isFirst ? { revision: introduction?.revision ?? 0, value: true } : undefined,
    })
    const user = { simple_view: { mode: saved, introduction: saved.introduction ?? introduction } }
    dispatchAppEvent('ririda:profile-updated', { user })
    if (showSwitchHint) show({ showsHint: true })
  } catch (error) {
    emitEntityChange('User', 'updated', null, id) // it may have been changed elsewhere
    throw error
  } finally {
    show({ isBusy: false })
  }
}
