import { httpClient } from '#client/core/http/httpClient.ts'
import { appUpdate } from '#client/core/navigation/appUpdate.ts'
import { createServiceWatch } from '#client/platform/createServiceWatch.ts'
import type { ServiceStatus } from '#common/platform/maintenance.ts'

async function readStatus() {
  const headers = { 'cache-control': 'no-cache', pragma: 'no-cache' }
  const { data } = await httpClient.get<ServiceStatus>('/maintenance', {
    timeout: 4000,
    skipAuthRedirect: true,
    headers,
  })
  return data
}

export const serviceWatch = createServiceWatch(readStatus, appUpdate.requestSafeReload)
