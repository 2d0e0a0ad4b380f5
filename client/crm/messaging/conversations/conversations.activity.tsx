import { SentState } from '#client/crm/messaging/shared/SentState.tsx'
import type { FeatureActivities } from '#client/crm/records/shared/ActivityView.ts'
import { RiridaChat } from '#client/ui/icons/RiridaChat.ts'
import { channelNames } from '#common/crm/messaging/conversations/channels.ts'
import type { CrmActivityEvent } from '#common/crm/records/timeline.ts'

const Words = ({ person, body }: { person?: string; body: string }) => (
  <>
    <bdi>{person}</bdi>
    <span dir="auto" className="crm-event-record text-muted">
      {body}
    </span>
  </>
)

export default {
  follows: ['CrmConversation', 'CrmMessage'],
  views: {
    MESSAGE_RECEIVED: {
      nameOf: ({ channel }: CrmActivityEvent<'MESSAGE_RECEIVED'>) => channelNames[channel],
      iconOf: () => RiridaChat,
      Content: ({ event }: { event: CrmActivityEvent<'MESSAGE_RECEIVED'> }) => (
        <Words person={event.from} body={event.body} />
      ),
    },
    MESSAGE_SENT: {
      nameOf: ({ channel }: CrmActivityEvent<'MESSAGE_SENT'>) => channelNames[channel],
      iconOf: () => RiridaChat,
      Content: ({ event }: { event: CrmActivityEvent<'MESSAGE_SENT'> }) => (
        <>
          <SentState state={event.state} not_before={event.not_before} />
          <Words body={event.body} />
        </>
      ),
    },
  },
} satisfies FeatureActivities
