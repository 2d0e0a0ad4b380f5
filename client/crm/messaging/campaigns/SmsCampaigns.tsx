import { useLanguage } from '#client/core/text/useLanguage.ts'
import type { CampaignView } from '#client/crm/messaging/campaigns/CampaignView.ts'
import { useText } from '#client/crm/messaging/campaigns/copy.ts'
import { CrmCampaigns } from '#client/crm/messaging/campaigns/CrmCampaigns.tsx'
import { SmsLetter } from '#client/crm/messaging/campaigns/SmsLetter.tsx'
import { SmsSourceFields } from '#client/crm/messaging/campaigns/SmsSourceFields.tsx'
import { useReasonWords } from '#client/crm/messaging/campaigns/useReasonWords.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import { messageLabels } from '#common/crm/messaging/conversations/channels.ts'

const view: CampaignView = {
  channel: 'SMS',
  section: 'campaigns',
  useWords() {
    const t = useText()
    const { language } = useLanguage()
    return {
      title: t('SMS campaigns'),
      description: t('Write to a segment of your customers by SMS. Nobody gets anything without their consent.'),
      reasonOf: useReasonWords(),
      stateOf: state => pickLanguageText(language, ...messageLabels[state]),
      sent: t('Sent'),
    }
  },
  SourceFields: SmsSourceFields,
  isReady: ({ template_version_id, connection_id, sender_line }) =>
    !!template_version_id && !!connection_id && !!sender_line,
  Letter: SmsLetter,
}

/** Campaigns by text, from the accounts of the workspace. */
const SmsCampaigns = () => <CrmCampaigns view={view} />
export default SmsCampaigns
