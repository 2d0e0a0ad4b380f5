import type { RecordOf } from '#common/core/records.ts'

/** Whether a call has rung at somebody without a page on which they could have heard it. */
export const wasOffline = ({
  invite_status,
  call_ring_result,
}: Pick<RecordOf<'CallParticipant'>, 'invite_status' | 'call_ring_result'>) =>
  invite_status === 'MISSED' && call_ring_result === 'OFFLINE'
