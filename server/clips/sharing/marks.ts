import { z } from 'zod'
import { type ClipShareMode, clipShareModes, type SharingMarks } from '#common/clips/sharing/records.ts'

const mode = z.enum(clipShareModes)

/** What the server notes of clips and folders. */
export const sharingMarks = {
  shared_targets: z.array(mode).optional(),
  last_shared_mode: mode.nullish(),
  last_shared_at: z.string().nullish(),
  link_count: z.int().optional(),
}

export const markShared =
  (mode: ClipShareMode) =>
  ({ shared_targets = [] }: SharingMarks) => ({
    shared_targets: [...new Set([...shared_targets, mode])],
    last_shared_mode: mode,
    last_shared_at: new Date().toISOString(),
  })
