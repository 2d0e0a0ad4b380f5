import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Voice call': ['تماس صوتی', 'Sesli arama'],
  'Video call': ['تماس تصویری', 'Görüntülü arama'],
  'Missed call': ['تماس بی‌پاسخ', 'Cevapsız arama'],
  'Missed video call': ['تماس تصویری بی‌پاسخ', 'Cevapsız görüntülü arama'],
  'Voice call · No answer': ['تماس صوتی · بی‌پاسخ', 'Sesli arama · Yanıt yok'],
  'Video call · No answer': ['تماس تصویری · بی‌پاسخ', 'Görüntülü arama · Yanıt yok'],
  'Voice call declined': ['تماس صوتی رد شد', 'Sesli arama reddedildi'],
  'Video call declined': ['تماس تصویری رد شد', 'Görüntülü arama reddedildi'],
  'Voice call cancelled': ['تماس صوتی لغو شد', 'Sesli arama iptal edildi'],
  'Video call cancelled': ['تماس تصویری لغو شد', 'Görüntülü arama iptal edildi'],
  'Meeting chat': ['گفتگوی جلسه', 'Toplantı sohbeti'],
  '{0} people': ['{0} نفر', '{0} kişi'],
})
