import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  // The list
  Whiteboards: ['وایت‌بردها', 'Beyaz tahtalar'],
  Whiteboard: ['تخته سفید', 'Beyaz tahta'],
  'Mind map': ['نقشهٔ ذهنی', 'Zihin haritası'],
  'New board': ['برد جدید', 'Yeni pano'],
  'Notes and shapes on a large plane': ['یادداشت‌ها و شکل‌ها روی صفحه‌ای بزرگ', 'Geniş bir düzlemde notlar ve şekiller'],
  'Ideas that branch from one in the centre': [
    'ایده‌هایی که از یک ایدهٔ مرکزی شاخه می‌زنند',
    'Ortadaki bir fikirden dallanan fikirler',
  ],
  'No boards yet': ['هنوز بردی نیست', 'Henüz pano yok'],
  'Put ideas on a whiteboard, or let them branch in a mind map.': [
    'ایده‌ها را روی وایت‌برد بگذارید یا در نقشهٔ ذهنی شاخه بزنید.',
    'Fikirleri beyaz tahtaya koyun ya da bir zihin haritasında dallandırın.',
  ],
  'All boards': ['همهٔ بردها', 'Tüm panolar'],
  'This board is not here': ['این برد اینجا نیست', 'Bu pano burada değil'],
  'Actions for {0}': ['گزینه‌های {0}', 'İşlemler: {0}', 'of a library'],
  'Board title': ['عنوان برد', 'Pano başlığı'],
  'The board was not renamed.': ['نام برد تغییر نکرد.', 'Pano yeniden adlandırılamadı.'],
  'The board was not deleted.': ['برد حذف نشد.', 'Pano silinemedi.'],
  'It goes to the trash, from where it can be brought back.': [
    'به زباله‌دان می‌رود و از آنجا می‌توانید آن را برگردانید.',
    'Çöp kutusuna gider ve oradan geri getirilebilir.',
  ],

  // Saving
  'Saving...': ['در حال ذخیره...', 'Kaydediliyor...'],
  'Kept on this device': ['روی این دستگاه نگه‌داری شده', 'Bu cihazda saklandı'],
  'Version conflict detected': ['تداخل نسخه شناسایی شد', 'Sürüm çakışması algılandı'],
  'Refresh the board, then try saving again.': [
    'برد را تازه‌سازی کنید و دوباره ذخیره را امتحان کنید.',
    'Panoyu yenileyin, sonra yeniden kaydetmeyi deneyin.',
  ],
  'Refresh the canvas, then try saving again.': [
    'بوم را تازه‌سازی کنید و دوباره ذخیره را امتحان کنید.',
    'Tuvali yenileyin, sonra yeniden kaydetmeyi deneyin.',
  ],
  'Somebody has saved this board since you began to change it. Refresh it: what you have changed stays.': [
    'از وقتی تغییرش را شروع کرده‌اید، کس دیگری این برد را ذخیره کرده است. تازه‌سازی کنید: تغییرهای شما می‌ماند.',
    'Siz değiştirmeye başladıktan sonra başka biri bu panoyu kaydetti. Yenileyin: Değişiklikleriniz kalır.',
  ],
  'You can no longer change this board. What you have changed stays on this device.': [
    'دیگر نمی‌توانید این برد را تغییر دهید. تغییرهای شما روی این دستگاه می‌ماند.',
    'Bu panoyu artık değiştiremezsiniz. Değişiklikleriniz bu cihazda kalır.',
  ],
  'Whiteboard saved': ['وایتبرد ذخیره شد', 'Beyaz tahta kaydedildi'],
  'Mind map saved': ['نقشه ذهنی ذخیره شد', 'Zihin haritası kaydedildi'],
  'Could not save whiteboard': ['ذخیره وایتبرد انجام نشد', 'Beyaz tahta kaydedilemedi'],
  'Could not save mind map': ['ذخیره نقشه ذهنی انجام نشد', 'Zihin haritası kaydedilemedi'],

  // Whiteboard
  Tools: ['ابزارها', 'Araçlar'],
  Sticky: ['یادداشت', 'Not'],
  Rectangle: ['مستطیل', 'Dikdörtgen'],
  Circle: ['دایره', 'Daire'],
  Selected: ['انتخاب‌شده', 'Seçili', 'on a whiteboard'],
  elements: ['عنصر', 'öğe'],
  'Your whiteboard is ready': ['وایتبرد آماده است', 'Beyaz tahtanız hazır'],
  'Add a sticky note or shape to start mapping ideas.': [
    'یک یادداشت یا شکل اضافه کنید تا شروع شود.',
    'Fikirleri yerleştirmeye başlamak için bir not ya da şekil ekleyin.',
  ],
  'Arrows move it, with Shift they change its size. Enter writes in it.': [
    'کلیدهای جهت جابه‌جایش می‌کنند و با Shift اندازه‌اش را تغییر می‌دهند. با Enter در آن بنویسید.',
    'Oklar taşır, Shift ile boyutunu değiştirir. Enter ile içine yazılır.',
  ],
  'Text of the sticky note': ['متن یادداشت', 'Notun metni'],
  'Text of the shape': ['متن شکل', 'Şeklin metni'],
  Write: ['نوشتن', 'Yaz', 'on a whiteboard'],

  // Mind map
  'Mind Map': ['نقشه ذهنی', 'Zihin Haritası'],
  'New node': ['گره جدید', 'Yeni düğüm'],
  'Start map': ['شروع نقشه', 'Haritaya başla'],
  'Add child': ['افزودن فرزند', 'Alt düğüm ekle'],
  'Collapse branch': ['بستن شاخه', 'Dalı daralt'],
  'Expand branch': ['باز کردن شاخه', 'Dalı genişlet'],
  'Text of the node': ['متن گره', 'Düğümün metni'],
  'This mind map is empty': ['این نقشه هنوز گره‌ای ندارد', 'Bu zihin haritası boş'],
  'Create a central node, then branch ideas from it.': [
    'یک گره مرکزی بسازید و از آن شاخه‌ها را اضافه کنید.',
    'Ortada bir düğüm oluşturun, sonra fikirleri ondan dallandırın.',
  ],
})
