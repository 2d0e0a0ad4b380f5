/*
 * Creates the shared watch: it reads the maintenance status and requests a safe reload for a new
 * build.
 */
import { maintenance } from '#client/core/data/publicReads.ts'
import { appUpdate } from '#client/core/navigation/appUpdate.ts'
import { createServiceWatch } from '#client/platform/createServiceWatch.ts'

export const serviceWatch = createServiceWatch(() => maintenance.getStatus(), appUpdate.requestSafeReload)
