import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Copy {0}': ['کپی {0}', '{0} alanını kopyala'],
  'Could not copy text': ['کپی متن انجام نشد', 'Metin kopyalanamadı'],
  Currency: ['واحد پول', 'Para birimi'],
  'Select the text and copy it manually.': ['متن را انتخاب و دستی کپی کنید.', 'Metni seçip elle kopyalayın.'],
  'Text copied': ['متن کپی شد', 'Metin kopyalandı'],
})
