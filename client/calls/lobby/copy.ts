import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText, textIn } = defineCopy({
  Microphone: ['میکروفون', 'Mikrofon'],
  Camera: ['دوربین', 'Kamera'],
  Speaker: ['بلندگو', 'Hoparlör'],
  'Microphone and camera': ['میکروفون و دوربین', 'Mikrofon ve kamera'],
  'Turn microphone on': ['روشن کردن میکروفون', 'Mikrofonu aç'],
  'Turn microphone off': ['خاموش کردن میکروفون', 'Mikrofonu kapat'],
  'Turn camera on': ['روشن کردن دوربین', 'Kamerayı aç'],
  'Turn camera off': ['خاموش کردن دوربین', 'Kamerayı kapat'],
  'Starting the camera…': ['دوربین روشن می‌شود…', 'Kamera açılıyor…'],
  'Camera is off': ['دوربین خاموش است', 'Kamera kapalı'],
  'Your browser does not let this page use it. Allow it beside the address, or join without.': [
    'مرورگر شما اجازه استفاده از آن را نمی‌دهد. کنار نشانی صفحه اجازه دهید، یا بدون آن بپیوندید.',
    'Tarayıcınız bu sayfanın onu kullanmasına izin vermiyor. Adresin yanından izin verin ya da onsuz katılın.',
  ],
  'It does not answer. Choose it anew or another one, or join without.': [
    'پاسخ نمی‌دهد. دوباره یا یکی دیگر را انتخاب کنید، یا بدون آن بپیوندید.',
    'Yanıt vermiyor. Yeniden ya da başka birini seçin veya onsuz katılın.',
  ],
  'It does not work. Choose another one, or join without.': [
    'کار نمی‌کند. یکی دیگر را انتخاب کنید، یا بدون آن بپیوندید.',
    'Çalışmıyor. Başka birini seçin ya da onsuz katılın.',
  ],
  'Your name': ['نام شما', 'Adınız'],
  'Your email, if you like': ['ایمیل شما، اگر مایلید', 'E-postanız, isterseniz'],
  'Only the organizer sees it.': ['فقط برگزارکننده آن را می‌بیند.', 'Yalnızca düzenleyen görür.'],
  'The meeting begins on {0}. You come in by yourself then.': [
    'جلسه {0} آغاز می‌شود. آن‌گاه خودبه‌خود وارد می‌شوید.',
    'Toplantı {0} başlıyor. O zaman kendiliğinden katılırsınız.',
  ],
  'It was ended for everybody. If it goes on, you come in by yourself.': [
    'جلسه برای همه پایان یافت. اگر ادامه پیدا کند، خودبه‌خود وارد می‌شوید.',
    'Herkes için sonlandırıldı. Devam ederse kendiliğinden katılırsınız.',
  ],
  'You join as {0}.': ['با نام {0} می‌پیوندید.', '{0} olarak katılıyorsunuz.'],
  'Join the meeting': ['پیوستن به جلسه', 'Toplantıya katıl'],
  'Sign in to join with your account': ['برای پیوستن با حساب خود وارد شوید', 'Hesabınızla katılmak için giriş yapın'],

  'Everybody begins muted': ['همه بی‌صدا آغاز می‌کنند', 'Herkes sessiz başlar'],
  'You leave the call with {0} when you join.': [
    'با پیوستن، از تماس با {0} خارج می‌شوید.',
    'Katıldığınızda {0} ile aramadan çıkarsınız.',
  ],
  'Join call': ['پیوستن به تماس', 'Aramaya katıl'],
  'Good connection': ['اتصال خوب', 'Bağlantı iyi'],
  'Fair connection': ['اتصال متوسط', 'Bağlantı orta'],
  'Poor connection': ['اتصال ضعیف', 'Zayıf bağlantı'],
  'Connection quality unknown': ['کیفیت اتصال نامشخص است', 'Bağlantı kalitesi bilinmiyor'],

  'Loading meeting': ['در حال بارگذاری جلسه', 'Toplantı yükleniyor'],
  'Meeting ended': ['جلسه پایان یافت', 'Toplantı sona erdi'],
  'Your session expired. Sign in to join with your Ririda account.': [
    'نشست شما به پایان رسیده است. برای پیوستن با حساب ریریدا وارد شوید.',
    'Oturumunuz sona erdi. Ririda hesabınızla katılmak için giriş yapın.',
  ],
  'You left this meeting. Join the room again or return to Ririda Meet.': [
    'می‌توانید دوباره وارد اتاق شوید یا به جلسات برگردید.',
    "Toplantıdan ayrıldınız. Odaya tekrar katılabilir veya Ririda Toplantı'ya dönebilirsiniz.",
  ],
  'You left this meeting. You can join it again.': [
    'از این جلسه خارج شدید. می‌توانید دوباره وارد شوید.',
    'Bu toplantıdan ayrıldınız. Tekrar katılabilirsiniz.',
  ],
  'The call was ended for everybody': ['تماس برای همه پایان یافت', 'Arama herkes için sonlandırıldı'],
  'You left the meeting': ['از جلسه خارج شدید', 'Toplantıdan ayrıldınız'],
  'Rejoin meeting': ['بازگشت به جلسه', 'Toplantıya geri dön'],
  'Join again': ['ورود دوباره', 'Tekrar katıl'],
  'Back to Meet': ['بازگشت به جلسات', 'Toplantılara dön'],
  'Back to Ririda': ['بازگشت به ریریدا', "Ririda'ya dön"],
  'Could not load meeting': ['بارگذاری جلسه انجام نشد', 'Toplantı yüklenemedi'],
  'Meeting link unavailable': ['لینک جلسه در دسترس نیست', 'Toplantı bağlantısı kullanılamıyor'],
  'We could not connect to the meeting. Check your connection and try again.': [
    'ارتباط با جلسه برقرار نشد. اتصال اینترنت را بررسی کنید و دوباره تلاش کنید.',
    'Toplantıya bağlanılamadı. Bağlantınızı kontrol edip tekrar deneyin.',
  ],
  'This meeting was not found.': ['این جلسه پیدا نشد.', 'Bu toplantı bulunamadı.'],
})
