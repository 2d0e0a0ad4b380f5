import '#client/chat/shared/UnreadRepliesChip.css'
import { useText } from '#client/chat/copy.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useFocusSession } from '#client/focus/shared/useFocusSession.ts'
import { RiridaMessageReply } from '#client/ui/icons/RiridaMessageReply.ts'
import { formatChipCount } from '#client/ui/text/formatChipCount.ts'

/** Says that somebody has answered the person in a thread, and how often. It does not call them while they focus. */
export function UnreadRepliesChip({ count }: { count: number }) {
  const t = useText()
  const { language } = useLanguage()
  const isQuiet = !!useFocusSession()
  const shown = formatChipCount(count, { hideZero: true, language })
  if (!shown || isQuiet) return null
  const label = t('Unread replies ({0})', count)
  return (
    // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- it is drawn, not loaded
    <span role="img" aria-label={label} title={label} className="chat-row-replies" data-reply-activity="true">
      <RiridaMessageReply size={13} aria-hidden />
      <span dir="ltr" aria-hidden>
        {shown}
      </span>
    </span>
  )
}
