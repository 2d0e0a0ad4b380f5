import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  Corrected: ['اصلاح‌شده', 'Düzeltildi'],
  'Referred responses: {0}': ['پاسخ‌های ارجاع‌شده: {0}', 'Yönlendirilen yanıtlar: {0}'],
  'Due in {0} days': ['{0} روز مانده', '{0} gün kaldı'],
  'Due tomorrow': ['یک روز مانده', 'Yarın bitiyor'],
  'Each referral remains linked to its original response and official number. You can select up to 50 responses you manage.':
    [
      'هر ارجاع به پاسخ و شماره رسمی اصلی متصل می‌ماند. تا ۵۰ پاسخ تحت مدیریت خود را انتخاب کنید.',
      'Her yönlendirme asıl yanıtına ve resmî numarasına bağlı kalır. Yönettiğiniz en fazla 50 yanıtı seçebilirsiniz.',
    ],
  'Fill in this form': ['این فرم را پر کنید', 'Bu formu doldurun'],
  'Forms assigned to me': ['فرم‌های اختصاص‌یافته به من', 'Bana atanan formlar'],
  'Refer selected': ['ارجاع انتخاب‌شده‌ها', 'Seçilenleri yönlendir'],
  'Refer selected responses ({0})': ['ارجاع پاسخ‌های انتخاب‌شده ({0})', 'Seçilen yanıtları yönlendir ({0})'],
  'Response requested for {0}': ['درخواست پاسخ برای {0}', '{0} için yanıt istendi'],
  'Select {0}': ['انتخاب {0}', '{0} öğesini seç', 'a response'],
  'Select all responses': ['انتخاب همهٔ پاسخ‌ها', 'Tüm yanıtları seç'],
  'Signature requested for {0}': ['درخواست امضا برای {0}', '{0} için imza istendi'],
  'Your approval is needed': ['تأیید شما لازم است', 'Onayınız gerekiyor'],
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

  // As a widget of the simple home
  'No responses yet': ['هنوز پاسخی نیست', 'Henüz yanıt yok'],
})
