import { dispatchAppEvent } from '#client/core/data/changes.ts'
import { deviceStorage } from '#client/core/session/deviceStorage.ts'
import { type MaintenanceStatus, normalizeMaintenanceStatus } from '#common/platform/maintenance.ts'

declare global {
  interface WindowEventMap {
    'ririda:maintenance-changed': CustomEvent<MaintenanceStatus>
  }
}

const MAINTENANCE_STORAGE_KEY = 'ririda-maintenance-status'
export const MAINTENANCE_CHANGED_EVENT = 'ririda:maintenance-changed'

/** What this device heard last, and when (in milliseconds). */
export function readCachedMaintenanceStatus() {
  try {
    const stored = JSON.parse(deviceStorage.get(MAINTENANCE_STORAGE_KEY) ?? 'null') as {
      status?: unknown
      cachedAt?: number
    } | null
    return stored && { status: normalizeMaintenanceStatus(stored.status), cachedAt: Number(stored.cachedAt) || 0 }
  } catch {
    return null
  }
}

/** Tells the whole application. The operators' console calls it too, right after it has switched maintenance. */
export function publishMaintenanceStatus(value: unknown) {
  const status = normalizeMaintenanceStatus(value)
  deviceStorage.set(MAINTENANCE_STORAGE_KEY, JSON.stringify({ status, cachedAt: Date.now() }))
  dispatchAppEvent(MAINTENANCE_CHANGED_EVENT, status)
  return status
}
