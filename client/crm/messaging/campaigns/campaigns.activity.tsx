import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { SentState } from '#client/crm/messaging/shared/SentState.tsx'
import type { FeatureActivities } from '#client/crm/records/shared/ActivityView.ts'
import { RiridaChat } from '#client/ui/icons/RiridaChat.ts'
import type { CrmActivityEvent } from '#common/crm/records/timeline.ts'

type Sent = CrmActivityEvent<'CAMPAIGN_SENT'>

export default {
  follows: ['CrmCampaignRun'],
  views: {
    CAMPAIGN_SENT: {
      nameOf: () => ['Campaign', 'کمپین', 'Kampanya'],
      iconOf: () => RiridaChat,
      Content: ({ event: { campaign, channel, body, state } }: { event: Sent }) => (
        <>
          {campaign && (
            <Link
              to={createPageUrl('CRM', {
                section: channel === 'SMS' ? 'campaigns' : 'email-campaigns',
                campaign: campaign.id,
                run: campaign.run,
                message: campaign.message,
              })}
            >
              <bdi>{campaign.name}</bdi>
            </Link>
          )}
          <SentState state={state} />
          <span dir="auto" className="crm-event-record text-muted">
            {body}
          </span>
        </>
      ),
    },
  },
} satisfies FeatureActivities
