import { type MapLocation, parseMapLocation } from '#common/maps/mapLocation.ts'
import type { TaskFields } from '#common/tasks/records.ts'

/** Where a task takes place, also as older tasks say it. */
export function taskPlace(task: Pick<TaskFields, 'location'>): MapLocation {
  const { address, lat, lng } = task as Record<string, unknown>
  return parseMapLocation(task.location ?? { address, lat, lng })
}

/** Whether the coordinates of its place are known. */
export const isOnMap = (task: Pick<TaskFields, 'location'>) => taskPlace(task).lat !== null
