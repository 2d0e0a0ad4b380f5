import './Signals.css'
import { useText } from '#client/chat/copy.ts'
import { countSeen } from '#client/chat/signals/createReceipts.ts'
import { type Signals, useReceipts } from '#client/chat/signals/useSignals.ts'
import { RiridaCheck } from '#client/ui/icons/RiridaCheck.ts'
import { RiridaChecks } from '#client/ui/icons/RiridaChecks.ts'
import { RiridaChecksAll } from '#client/ui/icons/RiridaChecksAll.ts'
import type { RecordOf } from '#common/core/records.ts'

interface MessageStatusTicksProps {
  message: RecordOf<'ChatMessage'>
  signals: Signals
  isDirect: boolean
}

/** How far an own message has got: the server has it, somebody has seen it, or everybody has. */
export function MessageStatusTicks({ message, signals, isDirect }: MessageStatusTicksProps) {
  const t = useText()
  const receipts = useReceipts(signals)
  if (!receipts.recipientCount) return null // there is nobody who could
  const seen = countSeen(receipts, message.number)
  const [status, label, Icon] =
    seen === 0
      ? (['delivered', t('Delivered'), RiridaCheck] as const)
      : !isDirect && seen >= receipts.recipientCount
        ? (['seen-by-everyone', t('Seen by everyone'), RiridaChecksAll] as const)
        : (['seen', t('Seen'), RiridaChecks] as const)
  return (
    // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- it is drawn in the colour of the text
    <span role="img" aria-label={label} title={label} className="chat-ticks" data-message-status={status}>
      <Icon size={14} aria-hidden />
    </span>
  )
}
