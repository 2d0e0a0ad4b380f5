import { useLanguage } from '#client/core/text/useLanguage.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import { messageLabels } from '#common/crm/messaging/conversations/channels.ts'
import { type MessageState, outcomeOf } from '#common/crm/messaging/conversations/records.ts'

/** Where whoever reads what was written takes it for sent otherwise. */
export function SentState({ state }: { state?: MessageState }) {
  const { language } = useLanguage()
  if (!state || outcomeOf(state) === 'SENT') return null
  return <span className="type-caption text-muted">{pickLanguageText(language, ...messageLabels[state])}</span>
}
