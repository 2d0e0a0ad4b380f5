import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'A quotation changes only with what people do to it.': [
    'پیش‌فاکتور فقط با کار افراد روی آن تغییر می‌کند.',
    'Teklifin durumu elle değiştirilemez.',
  ],
  'Your role does not let you export this.': [
    'نقش شما اجازهٔ خروجی گرفتن از این مورد را نمی‌دهد.',
    'Rolünüz bunu dışa aktarmanıza izin vermiyor.',
  ],
  'Your role does not let you change this field.': [
    'نقش شما اجازهٔ تغییر این فیلد را نمی‌دهد.',
    'Rolünüz bu alanı değiştirmenize izin vermiyor.',
  ],
  'This is archived. Restore it to change it.': [
    'این مورد بایگانی شده است. برای تغییر، آن را بازگردانید.',
    'Bu kayıt arşivde. Değiştirmek için geri yükleyin.',
  ],
  'The customer “{0}” is archived.': ['مشتری «{0}» بایگانی شده است.', '“{0}” müşterisi arşivde.'],
  'This customer is no longer there.': ['این مشتری دیگر وجود ندارد.', 'Bu müşteri artık yok.'],
  'This stage is no longer in use. Please choose another one.': [
    'این مرحله دیگر استفاده نمی‌شود. مرحلهٔ دیگری انتخاب کنید.',
    'Bu aşama artık kullanılmıyor. Lütfen başka bir aşama seçin.',
  ],
  'This queue is no longer in use. Please choose another one.': [
    'این صف دیگر استفاده نمی‌شود. صف دیگری انتخاب کنید.',
    'Bu kuyruk artık kullanılmıyor. Lütfen başka bir kuyruk seçin.',
  ],
  'This lead has become a deal already.': [
    'این سرنخ پیش‌تر به فرصت فروش تبدیل شده است.',
    'Bu aday zaten fırsata dönüştü.',
  ],
})
