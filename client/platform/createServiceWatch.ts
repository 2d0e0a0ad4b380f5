import { createListeners } from '#client/core/createListeners.ts'
import {
  MAINTENANCE_CHANGED_EVENT,
  publishMaintenanceStatus,
  readCachedMaintenanceStatus,
} from '#client/platform/shared/maintenanceStatus.ts'
import type { MaintenanceStatus, ServiceStatus } from '#common/platform/maintenance.ts'

const OPEN_INTERVAL_MS = 120_000
const CLOSED_INTERVAL_MS = 10_000
/** What the device heard longer ago says nothing about now. */
const MEMORY_MS = 600_000

export interface ServiceState {
  /** What shows in place of the pages, or over them. */
  mode: 'open' | 'maintenance' | 'release'
  isChecking: boolean
  /** The last check got no answer. */
  isUnavailable: boolean
}

const modeOf = ({ enabled, releaseHold }: MaintenanceStatus) =>
  releaseHold ? 'release' : enabled ? 'maintenance' : 'open'

/** Follows whether the service is open, and notices a newer client. A hidden page asks nothing. */
export function createServiceWatch(readStatus: () => Promise<ServiceStatus>, onNewBuild: () => void) {
  const cached = readCachedMaintenanceStatus()
  const isRecent = !!cached && Date.now() - cached.cachedAt < MEMORY_MS
  let state: ServiceState = { mode: isRecent ? modeOf(cached.status) : 'open', isChecking: false, isUnavailable: false }
  let build = document.documentElement.dataset.build // the page may be one that the device has kept
  let timer: ReturnType<typeof setTimeout> | undefined
  const listeners = createListeners()

  function show(change: Partial<ServiceState>) {
    state = { ...state, ...change }
    listeners.tell()
  }

  async function check() {
    if (state.isChecking) return
    clearTimeout(timer)
    show({ isChecking: true })
    try {
      const status = await readStatus()
      if (build && status.build !== build) onNewBuild()
      build = status.build
      publishMaintenanceStatus(status)
      show({ isUnavailable: false })
    } catch {
      show({ isUnavailable: true }) // without a connection people go on with what the device has
    }
    show({ isChecking: false })
    timer = setTimeout(checkIfSeen, state.mode === 'open' ? OPEN_INTERVAL_MS : CLOSED_INTERVAL_MS)
  }
  const checkIfSeen = () => (document.hidden ? undefined : void check())

  return {
    getSnapshot: () => state,
    subscribe: listeners.subscribe,
    check: () => void check(),
    start() {
      window.addEventListener(MAINTENANCE_CHANGED_EVENT, ({ detail }) => show({ mode: modeOf(detail) }))
      document.addEventListener('visibilitychange', checkIfSeen)
      window.addEventListener('online', checkIfSeen)
      window.addEventListener('ririda:service-changed', checkIfSeen)
      // The server may have been replaced. At the first time the page has just asked.
      const checkNextTime = () => window.addEventListener('ririda:realtime-connected', checkIfSeen)
      window.addEventListener('ririda:realtime-connected', checkNextTime, { once: true })
      void check()
    },
  }
}
