import { moveConversations } from '#server/crm/messaging/conversations/moveConversations.ts'
import { offerSuccession } from '#server/crm/records/shared/offerSuccession.ts'

offerSuccession(moveConversations)
