import { read } from '#common/core/functions.ts'

/** Where to write so that a mail becomes a comment on a task. Only where the server takes mail. */
export const getTaskInboundAddress = read<(input: { task_id: string }) => { address: string | null }>({
  isDirect: true,
})
