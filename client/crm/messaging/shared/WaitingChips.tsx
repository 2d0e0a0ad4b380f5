import { useNavigate } from 'react-router'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/messaging/conversations/copy.ts'
import { useEmailQuestions } from '#client/crm/messaging/mail/useEmailQuestions.ts'
import { Chip } from '#client/ui/kit/Chip.tsx'
import { pickLanguageText } from '#common/core/text/language.ts'
import { titleOfCrmSection } from '#common/crm/foundation/sections.ts'
import { sectionOfChannel } from '#common/crm/messaging/conversations/channels.ts'
import { CHAT_CHANNELS } from '#common/crm/messaging/conversations/records.ts'

/** Lead to those who wait for an answer and have no ticket yet, in chats and by email. All others are found by their tickets. */
export function WaitingChips() {
  const t = useText()
  const { language } = useLanguage()
  const navigate = useNavigate()
  const { counts: chats } = useRecords('CrmConversation', {
    query: { channel: [...CHAT_CHANNELS], is_waiting: true, is_hidden: null, record_id: null },
    countBy: 'channel',
    limit: 1,
  })
  const emails = useEmailQuestions({ record_id: null })
  const places = [
    ...CHAT_CHANNELS.map(channel => ({ section: sectionOfChannel(channel), count: chats?.[channel] })),
    { section: 'email', count: emails },
  ] as const
  return places.map(
    ({ section, count }) =>
      !!count && (
        <Chip
          key={section}
          count={count}
          data-tooltip={t('Waiting for an answer')}
          onClick={() => void navigate(createPageUrl('CRM', { section }))}
        >
          {pickLanguageText(language, ...titleOfCrmSection(section))}
        </Chip>
      ),
  )
}
