import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Anonymous respondent': ['پاسخ‌دهنده ناشناس', 'Anonim yanıtlayan'],
  'Excel file created with {0} responses.': [
    'فایل اکسل با {0} پاسخ ساخته شد.',
    '{0} yanıtla Excel dosyası oluşturuldu.',
  ],
  'Export to Excel': ['خروجی اکسل', 'Excel’e aktar'],
  'Form responses': ['پاسخ‌های فرم', 'Form yanıtları'],
  'Form responses could not be loaded.': ['بارگذاری پاسخ‌های فرم انجام نشد.', 'Form yanıtları yüklenemedi.'],
  'Load more responses': ['نمایش پاسخ‌های بیشتر', 'Daha fazla yanıt yükle'],
  'No responses to your forms yet.': ['هنوز پاسخی برای فرم‌های شما ثبت نشده است.', 'Formlarınıza henüz yanıt gelmedi.'],
  'Office routing settings': ['تنظیمات گردش مکاتبات', 'Ofis yönlendirme ayarları'],
  'Official references': ['شماره‌های رسمی', 'Resmî numaralar'],
  Response: ['پاسخ', 'Yanıt', 'to a form'],
  'Response ID': ['شناسه پاسخ', 'Yanıt kimliği'],
  Responses: ['پاسخ‌ها', 'Yanıtlar', 'to forms'],
  'Responses and correspondence': ['پاسخ‌ها و مکاتبات', 'Yanıtlar ve yazışmalar'],
  'Show all responses': ['نمایش همه پاسخ‌ها', 'Tüm yanıtları göster'],
  Submitted: ['زمان ارسال', 'Gönderilme', 'when a form was sent'],
  'Submitted at': ['زمان ارسال', 'Gönderilme zamanı'],
  'Submitted by': ['ارسال‌کننده', 'Gönderen'],
  'The Excel file could not be created.': ['ساخت فایل اکسل انجام نشد.', 'Excel dosyası oluşturulamadı.'],
  'There are no responses to export.': ['پاسخی برای خروجی وجود ندارد.', 'Dışa aktarılacak yanıt yok.'],
  'Your forms, assigned reviews, and correspondence routed to you.': [
    'پاسخ فرم‌های شما، بررسی‌های اختصاص‌یافته و مکاتبات ارجاع‌شده به شما.',
    'Formlarınız, size atanan incelemeler ve size yönlendirilen yazışmalar.',
  ],
})
