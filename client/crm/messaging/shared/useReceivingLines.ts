import { useRecords } from '#client/core/data/useRecords.ts'
import type { SenderLine } from '#common/crm/messaging/conversations/records.ts'
import type { MessageTemplatePurpose } from '#common/crm/messaging/templates/records.ts'

/** From which lines texts for a purpose may leave: marketing only where people can answer that they want no more. */
export function useReceivingLines() {
  const { records, isLoading, error, reload } = useRecords('ReceivingSettings', { query: { enabled: true } })
  const mayLeaveFrom = ({ channel_id, line }: SenderLine, purpose: MessageTemplatePurpose | undefined) =>
    purpose !== 'MARKETING' || records.some(({ panel_id, lines }) => panel_id === channel_id && lines.includes(line))
  return { mayLeaveFrom, isLoading, error, reload }
}
