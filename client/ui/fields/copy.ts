/*
 * Holds texts of the field components in Persian and Turkish, in that order, under their English
 * wording. The components look a text up by that wording through `useText`, so a changed key has
 * to be changed in its callers as well.
 */
import { defineCopy } from '#client/core/text/defineCopy.ts'

/**
 * `{0}` marks where a value goes, such as the field name that `TextField` passes. Its place may
 * differ by language: it ends the Persian text and starts the Turkish one.
 */
export const { useText } = defineCopy({
  'Copy {0}': ['کپی {0}', '{0} alanını kopyala'],
  'Could not copy text': ['کپی متن انجام نشد', 'Metin kopyalanamadı'],
  'Select the text and copy it manually.': ['متن را انتخاب و دستی کپی کنید.', 'Metni seçip elle kopyalayın.'],
  'Change signature': ['تغییر امضا', 'İmzayı değiştir'],
  'Click to Sign': ['برای امضا کلیک کنید', 'İmzalamak için tıklayın'],
  'How do you want to sign?': ['روش امضا را انتخاب کنید', 'Nasıl imzalamak istersiniz?'],
  'Save signature': ['ذخیره امضا', 'İmzayı kaydet'],
  Signature: ['امضا', 'İmza'],
  'This picture could not be read': ['این تصویر خوانده نشد', 'Bu resim okunamadı'],
  'Type it': ['تایپ امضا', 'Yazarak'],
  'Type your name as signature': ['نام خود را به عنوان امضا بنویسید', 'İmza olarak adınızı yazın'],
  Upload: ['بارگذاری تصویر', 'Resim yükle'],
  'Write it': ['نوشتن امضا', 'Çizerek'],
  'Text copied': ['متن کپی شد', 'Metin kopyalandı'],
})
