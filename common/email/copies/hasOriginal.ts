import type { RecordOf } from '#common/core/records.ts'

/** Only of a mail that may have reached somebody is there an original to keep. */
export const hasOriginal = ({ state, file }: Pick<RecordOf<'OutgoingEmail'>, 'state' | 'file'>) =>
  !!file && (state === 'ACCEPTED' || state === 'PARTIAL' || state === 'UNKNOWN')
