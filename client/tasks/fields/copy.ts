import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Add files to {0}': ['افزودن فایل به {0}', '{0} alanına dosya ekle'],
  'Copy {0}': ['کپی {0}', '{0} alanını kopyala'],
  'Could not copy text': ['کپی متن انجام نشد', 'Metin kopyalanamadı'],
  Currency: ['واحد پول', 'Para birimi'],
  'No matching options': ['گزینه‌ای پیدا نشد', 'Eşleşen seçenek yok'],
  'Select the text and copy it manually.': ['متن را انتخاب و دستی کپی کنید.', 'Metni seçip elle kopyalayın.'],
  'Text copied': ['متن کپی شد', 'Metin kopyalandı'],
  'The files were not saved.': ['فایل‌ها ذخیره نشدند.', 'Dosyalar kaydedilmedi.'],
  'Workspace users': ['کاربران ورکاسپیس', 'Çalışma alanı kullanıcıları'],
  Yes: ['بله', 'Evet'],
})
