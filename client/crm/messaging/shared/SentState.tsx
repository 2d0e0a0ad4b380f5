import { defineCopy } from '#client/core/text/defineCopy.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import { messageLabels } from '#common/crm/messaging/conversations/channels.ts'
import { type MessageState, outcomeOf } from '#common/crm/messaging/conversations/records.ts'

const { useText } = defineCopy({ 'Leaves {0}': ['ارسال: {0}', 'Gönderim: {0}'] })

interface SentStateProps {
  state?: MessageState
  /** It waits for this time. */
  not_before?: string | null
}

/** Where whoever reads what was written takes it for sent otherwise. */
export function SentState({ state, not_before }: SentStateProps) {
  const t = useText()
  const { language } = useLanguage()
  const { instant } = useCrmFormatters()
  if (!state || outcomeOf(state) === 'SENT') return null
  return (
    <span className="type-caption text-muted">
      {not_before ? t('Leaves {0}', instant(not_before)) : pickLanguageText(language, ...messageLabels[state])}
    </span>
  )
}
