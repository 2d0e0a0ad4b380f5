import type { CallScope } from '#common/calls/records.ts'
import type { Kind } from '#common/core/records.ts'
import type {} from '#common/meetings/records.ts'

/** The record by which people find a call, and which decides who may join it. */
export const calledKinds = { CHAT_CHANNEL: 'ChatChannel', TASK: 'Task', MEETING: 'Meeting' } as const satisfies Record<
  CallScope,
  Kind
>
