import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'Say what AI should do.': ['بگویید هوش مصنوعی چه کند.', 'Yapay zekânın ne yapacağını söyleyin.'],
  'I can remind you of it.': ['می‌توانم آن را یادآوری کنم.', 'Bunu size hatırlatabilirim.'],
  'I can remind you once, and this would be the first time.': [
    'می‌توانم یک بار یادآوری کنم، و این نخستین بار است.',
    'Bir kez hatırlatabilirim; bu ilki olur.',
  ],
  'What shall I remind you of?': ['چه چیزی را یادآوری کنم؟', 'Neyi hatırlatayım?'],
  'When? Name a day and an hour, such as “tomorrow at 3 pm”.': [
    'چه زمانی؟ روز و ساعت را بگویید، مثلاً «فردا ساعت ۱۵».',
    'Ne zaman? Gün ve saat söyleyin, örneğin “yarın saat 15”.',
  ],
  'I know nobody here called “{0}”. Whom do you mean?': [
    'اینجا کسی را به نام «{0}» نمی‌شناسم. منظورتان کیست؟',
    'Burada “{0}” adında birini tanımıyorum. Kimi kastediyorsunuz?',
  ],
  'Whom do you mean: {0}?': ['منظورتان کدام است: {0}؟', 'Kimi kastediyorsunuz: {0}?'],
  'I can write this to them.': ['می‌توانم این را برایش بنویسم.', 'Bunu ona yazabilirim.'],
  'Which task do you mean?': ['منظورتان کدام تسک است؟', 'Hangi görevi kastediyorsunuz?'],
  'I find no open task “{0}”.': ['تسک بازی به نام «{0}» پیدا نمی‌کنم.', '“{0}” adında açık bir görev bulamıyorum.'],
  'I can change it like this.': ['می‌توانم آن را این‌طور تغییر دهم.', 'Bunu şöyle değiştirebilirim.'],
  'You are welcome.': ['خواهش می‌کنم.', 'Rica ederim.'],
  'Like this, then.': ['پس این‌طور.', 'O zaman şöyle.'],
  'All right, I leave it.': ['باشد، انجامش نمی‌دهم.', 'Tamam, vazgeçiyorum.'],
  'Due on {0}: {1}': ['سررسید {0}: {1}', '{0} günü bitmesi gerekenler: {1}'],
  'Due {0} to {1}: {2}': ['سررسید {0} تا {1}: {2}', '{0} ile {1} arasında bitmesi gerekenler: {2}'],
  'Nothing is due {0} to {1}.': ['{0} تا {1} چیزی سررسید ندارد.', '{0} ile {1} arasında bitmesi gereken bir şey yok.'],
  'Nothing is due on {0}.': ['{0} چیزی سررسید ندارد.', '{0} günü bitmesi gereken bir şey yok.'],
  'Meetings: {0}': ['جلسه‌ها: {0}', 'Toplantılar: {0}'],
  'I can plan it like this.': ['می‌توانم آن را این‌طور برنامه‌ریزی کنم.', 'Bunu şöyle planlayabilirim.'],
  'I can call them.': ['می‌توانم با او تماس بگیرم.', 'Onu arayabilirim.'],
  'Meeting with {0}': ['جلسه با {0}', '{0} ile toplantı'],
  'Here is the task.': ['این هم تسک.', 'İşte görev.'],
  'Here is a draft. It still needs a list.': [
    'این یک پیش‌نویس است. هنوز لیست لازم دارد.',
    'İşte bir taslak. Henüz bir liste gerekiyor.',
  ],
  'Overdue for you: {0}': ['تسک‌های عقب‌افتادهٔ شما: {0}', 'Geciken görevleriniz: {0}'],
  'Nothing of yours is overdue.': ['هیچ تسک عقب‌افتاده‌ای ندارید.', 'Geciken göreviniz yok.'],
  'Your next meetings: {0}': ['جلسه‌های بعدی شما: {0}', 'Sıradaki toplantılarınız: {0}'],
  'No meetings are planned.': ['جلسه‌ای برنامه‌ریزی نشده است.', 'Planlanmış toplantı yok.'],
  'Due by today, the oldest first: {0}': [
    'سررسید تا امروز، قدیمی‌ترین‌ها اول: {0}',
    'Bugüne kadar bitmesi gerekenler, en eskisi önce: {0}',
  ],
  'Nothing is due today. All is well.': [
    'امروز چیزی سررسید ندارد. همه‌چیز مرتب است.',
    'Bugün bitmesi gereken bir şey yok. Her şey yolunda.',
  ],
  'Meetings today: {0}': ['جلسه‌های امروز: {0}', 'Bugünkü toplantılar: {0}'],
  'Due within a week: {0}': ['سررسید تا یک هفته: {0}', 'Bir hafta içinde bitmesi gerekenler: {0}'],
  'Nothing is due within a week.': ['تا یک هفته چیزی سررسید ندارد.', 'Bir hafta içinde bitmesi gereken bir şey yok.'],
  'Open for you: {0}': ['تسک‌های باز شما: {0}', 'Açık görevleriniz: {0}'],
  'You have no open tasks.': ['تسک بازی ندارید.', 'Açık göreviniz yok.'],
  'Found: {0}': ['پیدا شد: {0}', 'Bulunan: {0}'],
  'Hello! Ask me “What is due today?”, or say “Remind me tomorrow at 9 to call Ben”.': [
    'سلام! بپرسید «امروز چه کارهایی دارم؟» یا بگویید «فردا ساعت ۹ یادم بینداز به رضا زنگ بزنم».',
    'Merhaba! “Bugün ne yapmalıyım?” diye sorun ya da “Yarın saat 9’da Ben’i aramayı hatırlat” deyin.',
  ],
  'I found nothing for this.': ['برای این چیزی پیدا نکردم.', 'Bununla ilgili bir şey bulamadım.'],
  'No model is set up here, so I go by plain rules: I find and list tasks and meetings, and draft new tasks and reminders.':
    [
      'اینجا مدلی تنظیم نشده است، پس با قاعده‌های ساده کار می‌کنم: تسک‌ها و جلسه‌ها را پیدا و فهرست می‌کنم و پیش‌نویس تسک و یادآوری می‌سازم.',
      'Burada bir model ayarlı değil, bu yüzden basit kurallarla çalışıyorum: görevleri ve toplantıları bulur, listeler, yeni görev ve hatırlatıcı taslakları hazırlarım.',
    ],
  'Waiting for you: {0}. Done: {1}. Come to nothing: {2}.': [
    'در انتظار شما: {0}. انجام‌شده: {1}. بی‌نتیجه: {2}.',
    'Sizi bekleyen: {0}. Yapılan: {1}. Sonuçsuz kalan: {2}.',
  ],
  'Done.': ['انجام شد.', 'Yapıldı.'],
  'That did not work.': ['انجام نشد.', 'Bu olmadı.'],
  'Please press “Confirm and run” for this.': [
    'لطفاً برای این کار دکمهٔ «تأیید و اجرا» را بزنید.',
    'Bunun için lütfen “Onayla ve çalıştır” düğmesine basın.',
  ],
  'This was no clear yes.': ['این یک «بله»ی روشن نبود.', 'Bu açık bir evet değildi.'],
  'Nothing waits to be confirmed.': ['چیزی در انتظار تأیید نیست.', 'Onay bekleyen bir şey yok.'],
  'You do not let the assistant do this. Its settings can change that.': [
    'شما این کار را به دستیار اجازه نداده‌اید. در تنظیمات آن می‌توانید تغییرش دهید.',
    'Asistanın bunu yapmasına izin vermiyorsunuz. Ayarlarından değiştirebilirsiniz.',
  ],
  'The assistant can not do this any more.': [
    'دستیار دیگر نمی‌تواند این کار را انجام دهد.',
    'Asistan bunu artık yapamıyor.',
  ],
  'This draft can not be used any more.': ['این پیش‌نویس دیگر قابل استفاده نیست.', 'Bu taslak artık kullanılamaz.'],
  'No model is set up for the assistant.': [
    'هیچ مدلی برای دستیار تنظیم نشده است.',
    'Asistan için bir model ayarlanmadı.',
  ],
  'The assistant did not answer. Try again.': [
    'دستیار پاسخ نداد. دوباره امتحان کنید.',
    'Asistan yanıt vermedi. Yeniden deneyin.',
  ],
})
