import { useRecords } from '#client/core/data/useRecords.ts'

/** All lines from which the workspace writes to customers. */
export function useSenderLines() {
  const { records, isLoading } = useRecords('SmsPanel', { query: { enabled: true }, sort: 'created_date' })
  const lines = records.flatMap(({ id: channel_id, name, provider, allowedSenderLines }) =>
    allowedSenderLines.map(line => ({
      channel_id,
      line,
      provider,
      key: `${channel_id} ${line}`,
      label: `\u2066${line}\u2069 · ${name}`,
    })),
  )
  return { lines, isLoading }
}
