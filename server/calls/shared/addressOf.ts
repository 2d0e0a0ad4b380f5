import type { RecordOf } from '#common/core/records.ts'

/** Where people find what a call belongs to. */
export const addressOf = ({ scope_type, scope_id }: RecordOf<'CallSession'>) =>
  ({
    CHAT_CHANNEL: `/Chat?channel=${scope_id}`,
    TASK: `/task/${scope_id}`,
    MEETING: `/Meet?meeting=${scope_id}&details=1`,
  })[scope_type]
