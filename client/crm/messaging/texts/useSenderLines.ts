import { useRecords } from '#client/core/data/useRecords.ts'
import { useReceivingLines } from '#client/crm/messaging/shared/useReceivingLines.ts'
import type { RecordOf } from '#common/core/records.ts'

/** All lines from which the workspace writes to customers for this. */
export function useSenderLines(purpose: RecordOf<'CrmMessage'>['purpose']) {
  const { records, isLoading } = useRecords('SmsPanel', { query: { enabled: true }, sort: 'created_date' })
  const receiving = useReceivingLines()
  const lines = records.flatMap(({ id: channel_id, name, provider, allowedSenderLines }) =>
    allowedSenderLines
      .filter(line => receiving.mayLeaveFrom({ channel_id, line }, purpose))
      .map(line => ({
        channel_id,
        line,
        provider,
        key: `${channel_id} ${line}`,
        label: `\u2066${line}\u2069 · ${name}`,
      })),
  )
  return { lines, isLoading: isLoading || receiving.isLoading }
}
