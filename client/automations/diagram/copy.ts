import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText, textIn } = defineCopy({
  Enlarge: ['بزرگ‌نمایی', 'Büyüt'],
  'Could not lay out this diagram.': ['چیدمان نمودار انجام نشد.', 'Şema düzenlenemedi.'],
  'Drawing diagram…': ['در حال رسم نمودار…', 'Şema çiziliyor…'],
  'Process diagram': ['نمودار فرایند', 'Süreç şeması'],
  'Save as PDF': ['ذخیره به‌صورت PDF', 'PDF olarak kaydet'],
  'Save as SVG': ['ذخیره به‌صورت SVG', 'SVG olarak kaydet'],
  'Save diagram': ['ذخیرهٔ نمودار', 'Şemayı kaydet'],
  'Try an amount': ['با مبلغ', 'Şu tutarla dene'],
  'The diagram could not be saved': ['نمودار ذخیره نشد', 'Şema kaydedilemedi'],
})
