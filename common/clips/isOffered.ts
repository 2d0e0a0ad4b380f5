import type { RecordOf } from '#common/core/records.ts'

/** Whoever owns a workspace could read what others have recorded for a message, and has not asked for it. */
export const isOffered = (
  { is_private, created_by }: Pick<RecordOf<'ScreenClip'>, 'is_private' | 'created_by'>,
  email: string | undefined,
) => !is_private || created_by === email
