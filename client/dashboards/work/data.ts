/*
 * Makes the shared planning and meeting functions callable from the client and exports four of
 * them by name.
 */
import { callable } from '#client/core/data/serverFunctions.ts'
import * as meetings from '#common/meetings/functions.ts'
import * as planning from '#common/planning/functions.ts'

export const { getWorkFigures, getBusiestTasks } = callable(planning)
export const { getMeetingFigures, getCountedMeetings } = callable(meetings)
