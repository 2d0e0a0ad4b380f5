import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText, textIn } = defineCopy({
  Timesheet: ['تایم‌شیت', 'Zaman çizelgesi'],
  'Log time': ['ثبت زمان', 'Süre kaydet'],
  'Export CSV': ['خروجی CSV', 'CSV olarak dışa aktar'],
  'Previous period': ['دورهٔ قبل', 'Önceki dönem'],
  'Next period': ['دورهٔ بعد', 'Sonraki dönem'],
  View: ['نما', 'Görünüm', 'of a list'],
  Brief: ['خلاصه', 'Kısa'],
  Detailed: ['با جزئیات', 'Ayrıntılı'],
  'All people': ['همهٔ افراد', 'Tüm kişiler'],

  'Time logged': ['زمان ثبت‌شده', 'Kaydedilen süre'],
  Billable: ['قابل صورت‌حساب', 'Faturalandırılabilir'],
  'Not billable': ['غیرقابل صورت‌حساب', 'Faturalandırılmaz'],
  Earned: ['درآمد', 'Kazanılan'],

  Entries: ['ثبت‌ها', 'Kayıtlar'],
  'Needs pay': ['بدون دستمزد', 'Ücret gerekli'],
  '{0} / hour': ['{0} در ساعت', '{0} / saat'],
  'Fixed {0}': ['ثابت {0}', 'Sabit {0}'],
  'Pay for {0}': ['دستمزد {0}', '{0} ücreti'],
  'Deleted task': ['تسک حذف‌شده', 'Silinmiş görev'],
  'Untitled task': ['تسک بدون عنوان', 'Adsız görev'],
  'Restricted task': ['تسک محدودشده', 'Kısıtlı görev'],
  'Unknown list': ['لیست نامشخص', 'Bilinmeyen liste'],
  'Unknown space': ['فضای نامشخص', 'Bilinmeyen alan'],
  'Counted by the timer': ['ثبت‌شده با تایمر', 'Zamanlayıcıyla sayıldı'],
  'Added by hand': ['دستی افزوده‌شده', 'Elle eklendi'],

  'No time logged in this period': ['در این دوره زمانی ثبت نشده است', 'Bu dönemde süre kaydı yok'],
  'Start a timer on a task, or log the time that you have worked.': [
    'روی یک تسک تایمر بزنید یا زمانی را که کار کرده‌اید ثبت کنید.',
    'Bir görevde zamanlayıcı başlatın ya da çalıştığınız süreyi kaydedin.',
  ],
  'Every task has its pay': ['دستمزد همهٔ تسک‌ها مشخص است', 'Her görevin ücreti belli'],
  'Here stand tasks of which nobody has said what they pay.': [
    'تسک‌هایی که دستمزدشان هنوز مشخص نیست اینجا می‌آیند.',
    'Ücreti henüz belirtilmemiş görevler burada durur.',
  ],
  'This may be out of date: the server could not be reached.': [
    'این ممکن است قدیمی باشد: سرور در دسترس نبود.',
    'Bu güncel olmayabilir: sunucuya ulaşılamadı.',
  ],

  'Choose a task': ['انتخاب تسک', 'Görev seçin'],
  Member: ['عضو', 'Üye'],
  'End time': ['ساعت پایان', 'Bitiş saati'],
  'The end must be after the start.': ['پایان باید پس از شروع باشد.', 'Bitiş, başlangıçtan sonra olmalıdır.'],
  'The time was added': ['زمان افزوده شد', 'Süre eklendi'],

  'Hourly rate': ['دستمزد ساعتی', 'Saatlik ücret'],
  'Fixed amount': ['مبلغ ثابت', 'Sabit tutar'],
  'With an amount for the whole task, its hours share that, and the rate does not count.': [
    'اگر برای کل تسک مبلغی باشد، بین ساعت‌های آن تقسیم می‌شود و دستمزد ساعتی به حساب نمی‌آید.',
    'Görevin tamamı için bir tutar varsa saatler onu paylaşır, saatlik ücret sayılmaz.',
  ],

  'The time was not removed.': ['زمان حذف نشد.', 'Süre kaldırılmadı.'],
  'This entry is not there any more, or not open to you.': [
    'این ثبت دیگر وجود ندارد یا برای شما باز نیست.',
    'Bu kayıt artık yok ya da size açık değil.',
  ],

  'The file was not saved.': ['فایل ذخیره نشد.', 'Dosya kaydedilmedi.'],
  Duration: ['مدت', 'Süre', 'of work'],
  Payout: ['پرداختی', 'Ödeme'],
})
