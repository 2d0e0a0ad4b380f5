/*
 * Tells the activity view how to show two kinds of portal events: something given to a customer,
 * and a customer joining. The names are written out here as English, Persian and Turkish, in that
 * order, instead of being looked up in copy.ts.
 */
import type { FeatureActivities } from '#client/crm/records/shared/ActivityView.ts'
import { RiridaShare } from '#client/ui/icons/RiridaShare.ts'
import { RiridaUserCheck } from '#client/ui/icons/RiridaUserCheck.ts'

const Name = ({ event: { name } }: { event: { name: string } }) => <bdi>{name}</bdi>

/**
 * Tickets and files read the same, so both use this one.
 */
const shared = ['Shared with the customer', 'با مشتری به اشتراک گذاشته شد', 'Müşteriyle paylaşıldı'] as const
/**
 * Looked up by the event's what, so each value it can take needs an entry here.
 */
const given = {
  PAGE: ['Invited to a page of their own', 'به پورتال دعوت شد', 'Kendi sayfasına davet edildi'],
  QUOTATION: ['Acceptance link created', 'پیوند پذیرش ساخته شد', 'Onay bağlantısı oluşturuldu'],
  TICKET: shared,
  FILE: shared,
  SURVEY: ['Invited to a survey', 'به نظرسنجی دعوت شد', 'Ankete davet edildi'],
} as const

export default {
  follows: ['PortalInvite', 'PortalPrincipal', 'PortalQuoteLink', 'PortalResource', 'CrmConversation', 'CrmSurvey'],
  views: {
    GIVEN_TO_CUSTOMER: { nameOf: ({ what }) => given[what], iconOf: () => RiridaShare, Content: Name },
    PORTAL_JOINED: {
      nameOf: () => ['Customer account joined', 'مشتری به پورتال پیوست', 'Kendi sayfasına katıldı'],
      iconOf: () => RiridaUserCheck,
      Content: Name,
    },
  },
} satisfies FeatureActivities
