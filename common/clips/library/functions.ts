import { change } from '#common/core/functions.ts'

/** Somebody has begun to watch a clip. */
export const noteClipView = change<(input: { clip_id: string }) => object>()
