import type { RecordOf } from '#common/core/records.ts'

/** The first channel comes with the workspace, in English. Until somebody gives it another name, people read it in their language. */
export const hasFirstName = ({ channel_kind, name }: Partial<Pick<RecordOf<'ChatChannel'>, 'channel_kind' | 'name'>>) =>
  channel_kind === 'GENERAL' && name === 'General'
