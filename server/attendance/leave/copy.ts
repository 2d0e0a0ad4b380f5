import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'End time needs to be after start time.': [
    'زمان پایان باید بعد از زمان شروع باشد.',
    'Bitiş saati başlangıç saatinden sonra olmalıdır.',
  ],
  'Enable “Allow past dates” before selecting an earlier day.': [
    'برای انتخاب روزهای گذشته، ابتدا گزینه مربوط را فعال کنید.',
    'Daha önceki bir günü seçmek için önce “Geçmiş tarihlere izin ver” seçeneğini açın.',
  ],
  'Leave can last a year at most.': ['مرخصی حداکثر یک سال است.', 'İzin en fazla bir yıl sürebilir.'],
  'You have asked for leave at this time already.': [
    'برای این زمان قبلاً درخواست مرخصی داده‌اید.',
    'Bu zaman için zaten izin istediniz.',
  ],
  'Too many of your requests are still waiting for an answer.': [
    'درخواست‌های زیادی از شما هنوز در انتظار پاسخ است.',
    'Çok sayıda isteğiniz hâlâ yanıt bekliyor.',
  ],
  'This request has changed in the meantime. Please look at it again.': [
    'این درخواست در این فاصله تغییر کرده است. لطفاً دوباره نگاهش کنید.',
    'Bu istek bu arada değişti. Lütfen yeniden bakın.',
  ],
  'This request is decided already.': [
    'درباره این درخواست قبلاً تصمیم گرفته شده است.',
    'Bu istek hakkında zaten karar verildi.',
  ],
  'This leave can not be changed any more.': ['این مرخصی دیگر قابل تغییر نیست.', 'Bu izin artık değiştirilemez.'],
})
