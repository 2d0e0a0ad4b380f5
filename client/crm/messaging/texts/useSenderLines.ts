import { useRecords } from '#client/core/data/useRecords.ts'
import type { RecordOf } from '#common/core/records.ts'

/** All lines from which the workspace writes to customers. Marketing leaves only from those that receive answers. */
export function useSenderLines(purpose: RecordOf<'CrmMessage'>['purpose']) {
  const { records, isLoading } = useRecords('SmsPanel', { query: { enabled: true }, sort: 'created_date' })
  const received = useRecords('ReceivingSettings', { query: { enabled: true } })
  const mayLeave = (id: string, line: string) =>
    purpose !== 'MARKETING' || received.records.some(({ panel_id, lines }) => panel_id === id && lines.includes(line))
  const lines = records.flatMap(({ id: channel_id, name, provider, allowedSenderLines }) =>
    allowedSenderLines
      .filter(line => mayLeave(channel_id, line))
      .map(line => ({
        channel_id,
        line,
        provider,
        key: `${channel_id} ${line}`,
        label: `\u2066${line}\u2069 · ${name}`,
      })),
  )
  return { lines, isLoading: isLoading || received.isLoading }
}
