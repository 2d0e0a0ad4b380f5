import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText, textIn } = defineCopy({
  // The area of the settings
  'Profile picture': ['تصویر پروفایل', 'Profil fotoğrafı'],
  'Choose a photo': ['انتخاب عکس', 'Fotoğraf seç'],
  'Change photo': ['تغییر عکس', 'Fotoğrafı değiştir'],
  'Your new photo is not saved yet.': ['عکس تازهٔ شما هنوز ذخیره نشده است.', 'Yeni fotoğrafınız henüz kaydedilmedi.'],
  'Uploading the photo': ['در حال بارگذاری عکس', 'Fotoğraf yükleniyor'],
  'Profile picture updated': ['تصویر پروفایل به‌روز شد', 'Profil fotoğrafı güncellendi'],
  'Profile picture removed': ['تصویر پروفایل حذف شد', 'Profil fotoğrafı kaldırıldı'],

  // What can go wrong
  'Your photo could not be changed': ['عکس شما تغییر نکرد', 'Fotoğrafınız değiştirilemedi'],
  'Your photo could not be removed': ['عکس شما حذف نشد', 'Fotoğrafınız kaldırılamadı'],
  'Please choose a picture.': ['لطفاً یک تصویر انتخاب کنید.', 'Lütfen bir resim seçin.'],
  'This picture cannot be read. Please choose another one.': [
    'این تصویر خوانده نمی‌شود. لطفاً تصویر دیگری انتخاب کنید.',
    'Bu resim okunamıyor. Lütfen başka bir tane seçin.',
  ],
  'Upload failed: the profile picture must be {0} MB or smaller.': [
    'خطا: تصویر پروفایل باید {0} مگابایت یا کمتر باشد.',
    'Yükleme başarısız: profil fotoğrafı en fazla {0} MB olabilir.',
  ],
  'Your profile could not be saved.': ['پروفایل شما ذخیره نشد.', 'Profiliniz kaydedilemedi.'],

  // The dialog
  'Crop profile picture': ['برش عکس پروفایل', 'Profil fotoğrafını kırp'],
  'Drag the image and adjust the zoom until it fits the square frame.': [
    'عکس را بکشید و بزرگ‌نمایی را تنظیم کنید تا داخل قاب مربع قرار بگیرد.',
    'Resmi sürükleyin ve kare çerçeveye sığana kadar yakınlaştırmayı ayarlayın.',
  ],
  'Move the photo: drag it, or use the arrow keys': [
    'جابه‌جایی عکس: آن را بکشید یا از کلیدهای جهت استفاده کنید',
    'Fotoğrafı taşı: sürükleyin veya ok tuşlarını kullanın',
  ],
  Zoom: ['بزرگ‌نمایی', 'Yakınlaştırma'],
  'Use photo': ['استفاده از عکس', 'Fotoğrafı kullan'],
  'Preparing...': ['در حال آماده‌سازی...', 'Hazırlanıyor...'],
})
