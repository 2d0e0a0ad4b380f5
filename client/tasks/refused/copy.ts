import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText, textIn } = defineCopy({
  'Something you wrote was not saved.': ['چیزی که نوشتید ذخیره نشد.', 'Yazdığınız bir şey kaydedilmedi.'],
  '“{0}” stays as it was.': ['«{0}» همان‌طور که بود ماند.', '“{0}” eskisi gibi kaldı.'],
  'A task stays as it was.': ['یک کار همان‌طور که بود ماند.', 'Bir görev eskisi gibi kaldı.'],
  Show: ['نمایش', 'Göster'],
  'You were writing a comment:': ['در حال نوشتن این نظر بودید:', 'Şu yorumu yazıyordunuz:'],
  'Not saved': ['ذخیره نشده', 'Kaydedilmedi'],
  'This device has kept your text. Copy it, send it again, or let it go.': [
    'این دستگاه متن شما را نگه داشته است. آن را کپی کنید، دوباره بفرستید یا کنار بگذارید.',
    'Bu cihaz metninizi sakladı. Kopyalayın, yeniden gönderin ya da vazgeçin.',
  ],
  'Everything is saved.': ['همه چیز ذخیره شده است.', 'Her şey kaydedildi.'],
  'Text copied': ['متن کپی شد', 'Metin kopyalandı'],
  'The text was not copied.': ['متن کپی نشد.', 'Metin kopyalanamadı.'],
  'Send again': ['ارسال دوباره', 'Yeniden gönder'],
  'It was not saved.': ['ذخیره نشد.', 'Kaydedilmedi.'],
})
