/*
 * Saves and deletes the tags of a space on the server and reads them from the space's record. Both
 * changes pass the space that the server returns to `announcePlaces`.
 */
import { callable } from '#client/core/data/serverFunctions.ts'
import { useRecord } from '#client/core/data/useRecord.ts'
import { announcePlaces } from '#client/spaces/shared/announcePlaces.ts'
import type { TaskTag } from '#common/tasks/taskTags.ts'
import * as functions from '#common/workflows/functions.ts'

const server = callable(functions)

export const saveSpaceTag = async (space_id: string, tag: TaskTag) =>
  announcePlaces({ spaces: [await server.saveSpaceTag({ space_id, tag })] })

export const deleteSpaceTag = async (space_id: string, tag_id: string) =>
  announcePlaces({ spaces: [await server.deleteSpaceTag({ space_id, tag_id })] })

/**
 * One constant array, so a space without tags gives the same reference at each render.
 */
const none: TaskTag[] = []

/** The tags of a space with their colours. They follow what others change. */
export const useSpaceTags = (spaceId: string | null | undefined) => useRecord('Space', spaceId).record?.tags ?? none
