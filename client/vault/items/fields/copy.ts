import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText, textIn } = defineCopy({
  'Choose date': ['انتخاب تاریخ', 'Tarih seç'],
  // Kinds
  Secret: ['محرمانه', 'Gizli'],
  'Web address': ['نشانی وب', 'Web adresi'],
  'Long text': ['متن بلند', 'Uzun metin'],

  // Values
  None: ['بدون انتخاب', 'Yok', 'no choice'],
  Checked: ['فعال', 'İşaretli'],
  Positive: ['مثبت', 'Olumlu'],
  Neutral: ['خنثی', 'Nötr'],
  Negative: ['منفی', 'Olumsuz'],
  Up: ['موافق', 'Artı'],
  Down: ['مخالف', 'Eksi'],
  'Signature saved': ['امضا ثبت شده', 'İmza kaydedildi'],
  'Record time': ['ثبت زمان', 'Zamanı kaydet'],
  'Names or emails, separated by commas': [
    'نام یا ایمیل‌ها، جداشده با ویرگول',
    'Adlar ya da e-postalar, virgülle ayrılmış',
  ],
  'Task IDs, separated by commas': ['شناسه تسک‌ها، جداشده با ویرگول', 'Görev kimlikleri, virgülle ayrılmış'],
  'Show: {0}': ['نمایش: {0}', 'Göster: {0}'],
  'Hide: {0}': ['پنهان کردن: {0}', 'Gizle: {0}'],

  // Files
  'Add encrypted file': ['افزودن فایل رمزگذاری‌شده', 'Şifreli dosya ekle'],
  'Each file must be under 1 MB.': ['حجم هر فایل باید کمتر از ۱ مگابایت باشد.', 'Her dosya 1 MB’tan küçük olmalı.'],
  'Total files in this field must stay under 3 MB.': [
    'حجم کل فایل‌های این فیلد باید کمتر از ۳ مگابایت باشد.',
    'Bu alandaki dosyaların toplamı 3 MB’ı geçmemeli.',
  ],
  'The file could not be read. Please try again.': [
    'فایل خوانده نشد. دوباره تلاش کنید.',
    'Dosya okunamadı. Lütfen yeniden deneyin.',
  ],
  'Could not save the file.': ['ذخیرهٔ فایل ممکن نشد.', 'Dosya kaydedilemedi.'],
  'Could not open the file. You can download a copy.': [
    'باز کردن فایل ممکن نشد. می‌توانید یک نسخه دانلود کنید.',
    'Dosya açılamadı. Bir kopyasını indirebilirsiniz.',
  ],
})

export type Copying = ReturnType<typeof textIn>
