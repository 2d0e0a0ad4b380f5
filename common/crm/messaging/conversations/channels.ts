import type { CrmSectionKey, Title } from '#common/crm/foundation/sections.ts'
import type { ConversationChannel, MessageState } from '#common/crm/messaging/conversations/records.ts'

export const channelNames: Record<ConversationChannel, Title> = {
  PORTAL: ['Customer portal', 'پورتال مشتری', 'Müşteri portalı'],
  SMS: ['SMS', 'پیامک', 'SMS'],
  WEBSITE: ['Website', 'وب‌سایت', 'Web sitesi'],
  WHATSAPP: ['WhatsApp', 'واتس‌اپ', 'WhatsApp'],
  TELEGRAM: ['Telegram', 'تلگرام', 'Telegram'],
  BALE: ['Bale', 'بله', 'Bale'],
}

const sections: Partial<Record<ConversationChannel, CrmSectionKey>> = {
  SMS: 'inbound',
  WEBSITE: 'website-chat',
  WHATSAPP: 'whatsapp',
  TELEGRAM: 'telegram',
  BALE: 'bale',
}
/** Where its conversations stand together. Those of others stand at their records alone. */
export const sectionOfChannel = (channel: ConversationChannel) => sections[channel] ?? 'tickets'

/** How far a text has come, in English, Persian and Turkish. */
export const messageLabels: Record<MessageState, Title> = {
  QUEUED: ['Queued', 'در صف ارسال', 'Sırada'],
  SUBMITTING: ['Being sent', 'در حال ارسال', 'Gönderiliyor'],
  ACCEPTED: ['Accepted by the provider', 'پذیرفته‌شده از سوی ارائه‌دهنده', 'Sağlayıcı kabul etti'],
  DELIVERED: ['Delivered', 'تحویل داده شد', 'Teslim edildi'],
  UNDELIVERABLE: ['Not delivered', 'تحویل نشد', 'Teslim edilemedi'],
  REJECTED: ['Refused by the provider', 'ردشده از سوی ارائه‌دهنده', 'Sağlayıcı reddetti'],
  NOT_SUBMITTED: ['Not sent', 'ارسال نشد', 'Gönderilmedi'],
  UNKNOWN: ['Outcome unknown', 'نتیجه نامعلوم', 'Sonuç bilinmiyor'],
  CANCELLED: ['Cancelled', 'لغو شد', 'İptal edildi'],
}
