import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText, textIn } = defineCopy({
  'Former option: {0}': ['گزینهٔ پیشین: {0}', 'Eski seçenek: {0}'],
  '{0} (former option; uncheck to remove)': [
    '{0} (گزینهٔ پیشین؛ برای حذف تیک را بردارید)',
    '{0} (eski seçenek; kaldırmak için işareti silin)',
  ],
  Amount: ['مبلغ', 'Tutar'],
  Unit: ['واحد', 'Birim'],
  'Write an amount such as {0}.': ['مبلغی مانند {0} بنویسید.', '{0} gibi bir tutar yazın.'],
  'Write a number from {0} to {1}.': ['عددی از {0} تا {1} بنویسید.', '{0} ile {1} arasında bir sayı yazın.'],
  Latitude: ['عرض جغرافیایی', 'Enlem'],
  Longitude: ['طول جغرافیایی', 'Boylam'],
  'Original resource type': ['نوع مورد اصلی', 'Asıl kaydın türü'],
  Customer: ['مشتری', 'Müşteri'],
  'Lead, deal or ticket': ['سرنخ، فرصت فروش یا درخواست', 'Aday, fırsat veya talep'],
  'Custom object': ['موجودیت سفارشی', 'Özel nesne'],
  Task: ['تسک', 'Görev'],
  Document: ['سند', 'Belge'],
  Clip: ['کلیپ', 'Klip'],
  Person: ['فرد', 'Kişi'],
  'No relationship': ['بدون ارتباط', 'İlişki yok'],
  'Original item unavailable': ['مورد اصلی در دسترس نیست', 'Asıl öğe kullanılamıyor'],
  'Search original records': ['جستجوی موردهای اصلی', 'Asıl kayıtlarda ara'],
  'No matching records.': ['موردی پیدا نشد.', 'Eşleşen kayıt yok.'],
})
