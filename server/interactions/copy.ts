import { defineCopy } from '#server/core/text/defineCopy.ts'

// The browser also finds out by the English words what a refusal is about: see `interactionErrorText`.
export const textIn = defineCopy({
  'This task was sent there before, and is not done yet.': [
    'این تسک پیش‌تر به آنجا فرستاده شده و هنوز انجام نشده است.',
    'Bu görev oraya daha önce gönderildi ve henüz bitmedi.',
  ],
  'This changed while you were looking at it. Please refresh and try again.': [
    'هنگامی که به این نگاه می‌کردید، تغییر کرد. لطفاً صفحه را تازه کنید و دوباره تلاش کنید.',
    'Siz bakarken bu değişti. Lütfen sayfayı yenileyip tekrar deneyin.',
  ],
  'This interaction cannot be updated in its current state.': [
    'این تعامل در وضعیت کنونی‌اش قابل تغییر نیست.',
    'Bu etkileşim şu anki durumunda güncellenemez.',
  ],
  'The request would expire at once. Choose a later day.': [
    'این درخواست بی‌درنگ منقضی می‌شود. روز دیرتری را انتخاب کنید.',
    'İsteğin süresi hemen dolardı. Daha ileri bir gün seçin.',
  ],
  'This request has expired.': ['این درخواست منقضی شده است.', 'Bu isteğin süresi doldu.'],
  'Keep at least one interaction admin for your workspace.': [
    'دست‌کم یک مدیر تعامل برای ورکاسپیس خود نگه دارید.',
    'Çalışma alanınız için en az bir etkileşim yöneticisi tutun.',
  ],
  'You do not have permission to do this for your workspace.': [
    'اجازهٔ انجام این کار را برای ورکاسپیس خود ندارید.',
    'Bunu çalışma alanınız adına yapma izniniz yok.',
  ],
  'This workspace is not accepting requests.': [
    'این ورکاسپیس درخواستی نمی‌پذیرد.',
    'Bu çalışma alanı istek kabul etmiyor.',
  ],
  'The workspace was not found.': ['این ورکاسپیس پیدا نشد.', 'Çalışma alanı bulunamadı.'],
  'An open request to this workspace already exists.': [
    'از قبل درخواستی باز برای این ورکاسپیس هست.',
    'Bu çalışma alanına zaten açık bir istek var.',
  ],
  'The workspace that pays for storage is invalid.': [
    'ورکاسپیس پرداخت‌کنندهٔ فضای ذخیره‌سازی معتبر نیست.',
    'Depolama ücretini ödeyen çalışma alanı geçersiz.',
  ],
  'You do not have permission to mention people of the other workspace here.': [
    'اجازه ندارید در اینجا از افراد ورکاسپیس دیگر نام ببرید.',
    'Burada diğer çalışma alanının kişilerinden bahsetme izniniz yok.',
  ],
  'You can only add people here who can open this already.': [
    'اینجا فقط کسانی را می‌توانید اضافه کنید که از پیش به این دسترسی دارند.',
    'Buraya yalnızca bunu zaten açabilen kişileri ekleyebilirsiniz.',
  ],
  'You do not have permission to assign tasks to people of the other workspace here.': [
    'اجازه ندارید در اینجا تسکی به افراد ورکاسپیس دیگر واگذار کنید.',
    'Burada diğer çalışma alanının kişilerine görev atama izniniz yok.',
  ],
  'The files exceed the storage limit of this connection.': [
    'پرونده‌ها از سقف فضای ذخیره‌سازی این اتصال بیشترند.',
    'Dosyalar bu bağlantının depolama sınırını aşıyor.',
  ],
  'A partner works in this space too. End the connection first.': [
    'یک همکار هم در این فضا کار می‌کند. نخست اتصال را پایان دهید.',
    'Bu alanda bir iş ortağı da çalışıyor. Önce bağlantıyı sonlandırın.',
  ],
  // Of a space or a conversation.
  '{0} (earlier)': ['{0} (پیشین)', '{0} (önceki)'],
  'Shared tasks': ['تسک‌های مشترک', 'Paylaşılan görevler'],
  '{0} wants to connect with your workspace': [
    '{0} می‌خواهد با ورکاسپیس شما ارتباط برقرار کند',
    '{0} çalışma alanınızla bağlantı kurmak istiyor',
  ],
  '{0} has proposed other terms': ['{0} شرایط دیگری پیشنهاد کرده است', '{0} başka koşullar önerdi'],
  'You now work together with {0}': ['اکنون با {0} همکاری می‌کنید', 'Artık {0} ile birlikte çalışıyorsunuz'],
  '{0} no longer takes part. Assign this task to somebody else.': [
    '{0} دیگر مشارکت ندارد. این تسک را به کس دیگری بسپارید.',
    '{0} artık katılmıyor. Bu görevi başka birine atayın.',
  ],
  '{0} has accepted': ['{0} پذیرفت', '{0} kabul etti'],
  '{0} has declined': ['{0} نپذیرفت', '{0} reddetti'],
  '{0} has withdrawn its request': ['{0} درخواستش را پس گرفت', '{0} isteğini geri çekti'],
  '{0} has suspended the connection': ['{0} اتصال را متوقف کرد', '{0} bağlantıyı askıya aldı'],
  '{0} has resumed the connection': ['{0} اتصال را از سر گرفت', '{0} bağlantıyı sürdürdü'],
  '{0} has ended the connection': ['{0} اتصال را پایان داد', '{0} bağlantıyı sonlandırdı'],
})
