import { useNavigate } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/messaging/conversations/copy.ts'
import { useEmailQuestions } from '#client/crm/messaging/mail/useEmailQuestions.ts'
import { NEW_ON, useNewChats } from '#client/crm/messaging/shared/useNewChats.ts'
import { Chip } from '#client/ui/kit/Chip.tsx'
import { pickLanguageText } from '#common/core/text/language.ts'
import { titleOfCrmSection } from '#common/crm/foundation/sections.ts'
import { sectionOfChannel } from '#common/crm/messaging/conversations/channels.ts'

/** Lead to those who wait for an answer and have no ticket yet, in chats, by text and by email. All others are found by their tickets. */
export function WaitingChips() {
  const t = useText()
  const { language } = useLanguage()
  const navigate = useNavigate()
  const chats = useNewChats()
  const emails = useEmailQuestions({ record_id: null })
  const places = [
    ...NEW_ON.map(channel => ({ section: sectionOfChannel(channel), count: chats[channel] })),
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
