import type { RecordOf } from '#common/core/records.ts'

/** A form keeps its answers in a list of its own. */
export const takesTasks = ({ is_archived, list_type }: Pick<RecordOf<'List'>, 'is_archived' | 'list_type'>) =>
  !is_archived && list_type !== 'form'
