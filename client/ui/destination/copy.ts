import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'All spaces': ['همهٔ فضاها', 'Tüm alanlar'],
  Choose: ['انتخاب', 'Seç'],
  'Choose destination': ['انتخاب مقصد', 'Hedef seçin'],
  'Choose folder': ['انتخاب پوشه', 'Klasörü seç'],
  'Collaboration Space': ['فضای همکاری', 'İş Birliği Alanı'],
  'Find a folder': ['جستجوی پوشه', 'Klasör bulun'],
  'Find a list': ['یافتن لیست', 'Liste bulun'],
  'Find a space': ['یافتن فضا', 'Alan bulun'],
  'Find a task': ['یافتن تسک', 'Görev bulun'],
  Folders: ['پوشه‌ها', 'Klasörler'],
  'Load more': ['بیشتر', 'Daha fazla'],
  'Loading folders': ['بارگذاری پوشه‌ها', 'Klasörler yükleniyor'],
  Location: ['مسیر', 'Konum', 'where in the workspace'],
  'No subfolders.': ['زیرپوشه‌ای وجود ندارد.', 'Alt klasör yok.'],
  'Nothing has this name.': ['چیزی با این نام پیدا نشد.', 'Bu adda bir şey yok.'],
  'Open and choose a folder.': ['پوشه را باز و انتخاب کنید.', 'Bir klasör açıp seçin.'],
  'There is nothing here yet.': ['هنوز چیزی اینجا نیست.', 'Burada henüz bir şey yok.'],
})
