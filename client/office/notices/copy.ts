import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Formal notices': ['اطلاعیه‌های رسمی', 'Resmî bildirimler'],
  'Recipients must acknowledge a notice before they can continue in this workspace.': [
    'گیرندگان باید اطلاعیه را تأیید کنند تا بتوانند در این ورکاسپیس ادامه دهند.',
    'Alıcılar, bildirimi okuduklarını onaylamadan bu çalışma alanında devam edemez.',
  ],
  'Could not load formal notices.': ['اطلاعیه‌های رسمی بارگذاری نشد.', 'Resmî bildirimler yüklenemedi.'],
  'No notices sent yet.': ['هنوز اطلاعیه‌ای ارسال نشده است.', 'Henüz bildirim gönderilmedi.'],
  'One person': ['یک نفر', 'Bir kişi'],
  'All internal workspace members': ['همهٔ اعضای داخلی ورکاسپیس', 'Tüm dahili çalışma alanı üyeleri'],
  Acknowledged: ['تأییدشده', 'Onaylandı'],
  'New notice': ['اطلاعیهٔ جدید', 'Yeni bildirim'],

  'New formal notice': ['اطلاعیهٔ رسمی جدید', 'Yeni resmî bildirim'],
  'The recipient list is fixed when you send this notice.': [
    'فهرست گیرندگان هنگام ارسال این اطلاعیه ثابت می‌شود.',
    'Bildirimi yalnızca gönderdiğiniz anda listede olanlar alır.',
  ],
  Audience: ['گیرندگان', 'Alıcılar'],
  Recipient: ['گیرنده', 'Alıcı'],
  'Send notice': ['ارسال اطلاعیه', 'Bildirimi gönder'],

  'Formal notice': ['اطلاعیهٔ رسمی', 'Resmî bildirim'],
  'I have read and understood this notice.': ['این اطلاعیه را خوانده و متوجه شده‌ام.', 'Bu bildirimi okudum ve anladım.'],
  'Acknowledge and continue': ['تأیید و ادامه', 'Onayla ve devam et'],
})
