import { createListeners } from '#client/core/createListeners.ts'
import { createLiveAnswer } from '#client/core/data/createLiveAnswer.ts'
import { isRefusedAccess } from '#client/core/http/requestErrors.ts'
import { connection } from '#client/core/live/connection.ts'
import { isSame } from '#common/core/isSame.ts'
import type { Kind } from '#common/core/records.ts'
import type { CrmAccess } from '#common/crm/foundation/functions.ts'

/** For so long, what is open stays in sight while the server is asked again whether the person may see it. */
const LONGEST_LOOK_MS = 300

const preferences: Kind[] = ['CrmDisplayConventions', 'CrmDailyPreferences']
/** Until there is something of these, people are led through the setup. */
const beginnings: Kind[] = ['CrmPipeline', 'CrmQueue', 'CrmCustomer']

export interface CrmGateState {
  /**
   * Customers are in sight only while it is READY. What was typed stays until it is DENIED. RETURNED: they could be, and the person
   * still finishes what they do without a connection.
   */
  state: 'CHECKING' | 'READY' | 'OFFLINE' | 'RETURNED' | 'DENIED'
  /** The last answer, also while nothing may be shown. */
  access?: CrmAccess
  error?: unknown
  /** The server is being asked. */
  isChecking: boolean
}

/** Knows whether somebody may see customers right now. It asks for as long as something of the CRM is open. */
export function createCrmGate(read: () => Promise<CrmAccess>) {
  const { subscribe, tell } = createListeners(start)
  const unknown: CrmGateState = { state: 'CHECKING', isChecking: true }
  let gate = unknown
  let late: ReturnType<typeof setTimeout> | undefined
  let waiting = 0

  function show(change: Partial<CrmGateState>) {
    gate = { ...gate, ...change }
    tell()
  }

  const answers = createLiveAnswer(
    () => {
      clearTimeout(late)
      if (gate.state === 'READY') late = setTimeout(show, LONGEST_LOOK_MS, { state: 'CHECKING' })
      if (!gate.isChecking) show({ isChecking: true })
      return read()
    },
    ({ entity }) => preferences.includes(entity) || (!gate.access?.isSetUp && beginnings.includes(entity)),
  )
  function take() {
    clearTimeout(late)
    const { answer, error } = answers.getSnapshot()
    if (!connection.getSnapshot()) show({ state: 'OFFLINE', error: undefined, isChecking: false })
    else if (isRefusedAccess(error)) show({ state: 'DENIED', access: undefined, error, isChecking: false })
    else if (error) show({ state: 'OFFLINE', error, isChecking: false })
    else {
      const waits = waiting > 0 && gate.state !== 'READY'
      // What says the same stays the same: all that is open would be drawn again whenever somebody comes back to the window.
      const access = isSame(answer, gate.access) ? gate.access : answer
      show({ state: waits ? 'RETURNED' : 'READY', access, error, isChecking: false })
    }
  }

  function start() {
    const watching = new AbortController()
    const { signal } = watching
    // Whoever comes back to the window causes both events.
    const checkIfSeen = () => !document.hidden && !gate.isChecking && answers.reload()
    window.addEventListener('focus', checkIfSeen, { signal })
    document.addEventListener('visibilitychange', checkIfSeen, { signal })
    const stops = [
      answers.subscribe(take),
      connection.subscribe(() => {
        if (!connection.getSnapshot()) take()
        else if (gate.state === 'OFFLINE') answers.reload()
      }),
    ]
    return () => {
      clearTimeout(late)
      watching.abort()
      for (const stop of stops) stop()
      if (!gate.access?.isSetUp) gate = unknown // nobody hears now that it has been set up
    }
  }

  return {
    check: answers.reload,
    /** Keeps customers out of sight also when the connection is back, until the answered function is called. */
    wait: () => {
      waiting += 1
      return () => {
        waiting -= 1
        if (gate.state === 'RETURNED') take()
      }
    },
    getSnapshot: () => gate,
    subscribe,
  }
}
