import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Sender lines': ['خطوط ارسال', 'Gönderici hatlar'],
  Balance: ['موجودی', 'Bakiye'],
  'Waiting for the customer': ['در انتظار مشتری', 'Müşteri bekleniyor'],
  'Waiting for your decision': ['در انتظار تصمیم شما', 'Kararınız bekleniyor'],
  Withdrawn: ['پس‌گرفته‌شده', 'Geri çekildi'],
  Expired: ['منقضی', 'Süresi doldu'],

  'Panel of the customer': ['پنل مشتری', 'Müşterinin paneli'],
  'Bind the SMS account that is the customer’s own. Nothing is sent from it, and it shows nothing until they agree.': [
    'حساب پیامکی را که از آنِ خود مشتری است وصل کنید. چیزی از آن فرستاده نمی‌شود و تا مشتری نپذیرد چیزی نشان نمی‌دهد.',
    'Müşterinin kendi SMS hesabını bağlayın. Ondan hiçbir şey gönderilmez ve müşteri kabul edene kadar hiçbir şey göstermez.',
  ],
  'It does not let us in any more. Bind it again.': [
    'دیگر اجازهٔ ورود نمی‌دهد. دوباره آن را وصل کنید.',
    'Artık girişe izin vermiyor. Yeniden bağlayın.',
  ],
  'Whoever configures the CRM can bind it.': [
    'کسی که مدیریت مشتریان را پیکربندی می‌کند می‌تواند آن را وصل کند.',
    'CRM’i yapılandıran biri onu bağlayabilir.',
  ],
  'Ask for support access': ['درخواست دسترسی پشتیبانی', 'Destek erişimi iste'],
  'Change panel': ['تغییر پنل', 'Paneli değiştir'],
  'Bind panel': ['اتصال پنل', 'Paneli bağla'],
  'More support requests': ['درخواست‌های بیشتر', 'Daha fazla destek isteği'],
  'Read approved panel data': ['دیدن داده‌های مجاز پنل', 'Onaylanan panel verilerini oku'],
  'Withdraw this support request': ['پس گرفتن این درخواست', 'Bu destek isteğini geri al'],
  'Current approved provider data': ['داده‌های مجاز کنونی ارائه‌دهنده', 'Sağlayıcının onaylanan güncel verileri'],
  'Current approved provider access unavailable.': [
    'دسترسی مجاز به ارائه‌دهنده اکنون ممکن نیست.',
    'Onaylanan sağlayıcı erişimi şu anda yok.',
  ],
  Hide: ['پنهان کردن', 'Gizle'],

  'The key is kept encrypted and sends nothing. Another panel or person ends all access given before.': [
    'کلید رمزنگاری‌شده نگه داشته می‌شود و چیزی نمی‌فرستد. پنل یا فرد دیگر به همهٔ دسترسی‌های پیشین پایان می‌دهد.',
    'Anahtar şifreli saklanır ve hiçbir şey göndermez. Başka bir panel veya kişi, önceden verilen tüm erişimleri sonlandırır.',
  ],
  'Check and bind': ['بررسی و اتصال', 'Denetle ve bağla'],
  'Forget this panel': ['فراموش کردن این پنل', 'Bu paneli unut'],
  'Invite customer': ['دعوت مشتری', 'Müşteriyi davet et'],
  'Nobody of this customer has joined their portal yet. They decide there who reads the panel.': [
    'هنوز کسی از این مشتری به درگاه خود نپیوسته است. آنجا تصمیم می‌گیرند چه کسی پنل را ببیند.',
    'Bu müşteriden henüz kimse portala katılmadı. Paneli kimin okuyacağına orada karar verirler.',
  ],
  'Who decides for the customer': ['چه کسی از سوی مشتری تصمیم می‌گیرد', 'Müşteri adına kim karar verir'],
  'How do you know that this panel is theirs?': [
    'از کجا می‌دانید این پنل از آنِ مشتری است؟',
    'Bu panelin onlara ait olduğunu nereden biliyorsunuz?',
  ],
  'I reviewed that this panel belongs to this customer.': [
    'بررسی کردم که این پنل از آنِ همین مشتری است.',
    'Bu panelin bu müşteriye ait olduğunu denetledim.',
  ],

  'The customer decides in their portal, and can end it at any time.': [
    'مشتری در درگاه خود تصمیم می‌گیرد و هر زمان می‌تواند به آن پایان دهد.',
    'Müşteri portalında karar verir ve istediği zaman sonlandırabilir.',
  ],
  'Ask the customer': ['درخواست از مشتری', 'Müşteriden iste'],
  'Support person': ['فرد پشتیبان', 'Destek kişisi'],
  'Name that the customer reads': ['نامی که مشتری می‌بیند', 'Müşterinin gördüğü ad'],
  Reason: ['دلیل', 'Neden'],
  'For how many hours': ['برای چند ساعت', 'Kaç saat için'],
  'The customer has to agree in this time, and access ends with it.': [
    'مشتری باید در همین زمان بپذیرد و دسترسی با آن پایان می‌یابد.',
    'Müşteri bu süre içinde kabul etmelidir; erişim de onunla biter.',
  ],
  'Allow sender-line reading': ['اجازهٔ خواندن خطوط ارسال', 'Gönderici hatların okunmasına izin ver'],
  'Allow balance reading': ['اجازهٔ خواندن موجودی', 'Bakiyenin okunmasına izin ver'],

  'Panel support access': ['دسترسی پشتیبانی پنل', 'Panel destek erişimi'],
  'Approve only the named support person, read scopes and expiry you need. You can withdraw access.': [
    'فقط فرد پشتیبان، محدودهٔ خواندن و زمان لازم را تأیید کنید. می‌توانید دسترسی را پس بگیرید.',
    'Yalnızca adı geçen destek kişisini, gereken okuma kapsamlarını ve süreyi onaylayın. Erişimi geri alabilirsiniz.',
  ],
  'Review support access': ['بازبینی دسترسی پشتیبانی', 'Destek erişimini gözden geçir'],
  'Review this support person and original panel': [
    'بازبینی فرد پشتیبان و پنل اصلی',
    'Bu destek kişisini ve özgün paneli gözden geçirin',
  ],
  'Access hours (within original deadline)': [
    'ساعت‌های دسترسی (در مهلت اصلی)',
    'Erişim süresi, saat (özgün son tarihe kadar)',
  ],
  'It ends at the latest': ['حداکثر تا', 'En geç bitiş'],
  'The original account access changed. Approval is unavailable; you can decline or withdraw the request.': [
    'دسترسی به حساب اصلی تغییر کرده است. تأیید ممکن نیست؛ می‌توانید درخواست را رد کنید یا پس بگیرید.',
    'Özgün hesabın erişimi değişti. Onay verilemiyor; isteği reddedebilir veya geri alabilirsiniz.',
  ],
  'I reviewed this named support person, panel, scope and expiry.': [
    'این فرد پشتیبان، پنل، محدوده و زمان پایان را بازبینی کردم.',
    'Adı geçen destek kişisini, paneli, kapsamı ve bitişi gözden geçirdim.',
  ],
  'Approve scoped access': ['تأیید دسترسی محدود', 'Sınırlı erişimi onayla'],
  'Decline access': ['رد دسترسی', 'Erişimi reddet'],
  'Withdraw access': ['پس گرفتن دسترسی', 'Erişimi geri al'],
})
