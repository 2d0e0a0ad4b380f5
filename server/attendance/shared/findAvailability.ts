import { readAvailability } from '#server/attendance/queries.ts'
import type { Reading } from '#server/core/feature.ts'

/** How these people can be reached, by their addresses. Of those who are simply available it says nothing. */
export const findAvailability = ({ queries }: Pick<Reading, 'queries'>, workspace: string, people: readonly string[]) =>
  readAvailability(queries, workspace, people)
