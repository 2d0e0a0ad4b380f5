/*
 * Holds the portal's texts and hands out two ways to read them. Components call useText and pass
 * the English sentence to the function it returns. Code that runs outside a component's render,
 * such as the request words of PortalFrame, calls textIn instead. Both come from the same table,
 * so a text is translated in one place whichever way it is read.
 */
import { defineCopy } from '#client/core/text/defineCopy.ts'

/**
 * Each key is the English text itself, followed by its Persian and then its Turkish wording.
 * Callers look a text up by that exact sentence, so rewording a key means changing its callers as
 * well; two keys that differ by a single word or full stop are separate entries. {0} stands for
 * the first value passed along and may move within the sentence: 'Your page at {0}' with Linden
 * becomes 'Linden sayfanız' in Turkish. A translation without the placeholder would lose the name.
 * A third item, as for Open, is a note on the meaning of a short word and not another language.
 */
export const { useText, textIn } = defineCopy({
  'First the customer has to join a page of their own. You can invite them to it.': [
    'ابتدا مشتری باید به پورتال بپیوندد. می‌توانید او را به آن دعوت کنید.',
    'Önce müşteri kendi sayfasına katılmalı. Onu davet edebilirsiniz.',
  ],
  'First the customer has to join a page of their own. {0}, who looks after them, can invite them to it.': [
    'ابتدا مشتری باید به پورتال بپیوندد. {0} که مسئول این مشتری است می‌تواند او را دعوت کند.',
    'Önce müşteri kendi sayfasına katılmalı. Müşteriyle ilgilenen {0} onu davet edebilir.',
  ],
  'Open the customer': ['باز کردن مشتری', 'Müşteriyi aç'],
  'Check your unconfirmed request first.': [
    'نخست ببینید درخواست قبلی شما رسیده است یا نه.',
    'Önce yarım kalan işleminize bakın.',
  ],
  'Check saved request': ['بررسی درخواست قبلی', 'Sonucuna bak'],
  'Cancel unsaved request': ['لغو درخواست قبلی', 'İptal et'],
  'Your request was saved once. Refresh your current access to view it.': [
    'درخواست شما رسیده است. برای دیدن آن، صفحه را تازه کنید.',
    'İsteğiniz kaydedildi. Görmek için sayfayı yenileyin.',
  ],
  'The unsaved request is cancelled.': ['درخواست لغو شد.', 'Vazgeçildi, hiçbir şey kaydedilmedi.'],
  'Verified account handoff': ['دعوت به پورتال مشتری', 'Müşteri sayfasına davet et'],
  'Invite the visitor through the existing verified customer-account workflow. This keeps the original customer and conversation.':
    [
      'بازدیدکننده را به پورتال دعوت کنید تا گفتگو را آنجا ادامه دهد.',
      'Ziyaretçiyi kendi müşteri sayfasına davet edin. Sohbet orada da devam eder.',
    ],
  'Whoever owns this customer can invite them.': [
    'مالک این مشتری می‌تواند او را دعوت کند.',
    'Bu müşterinin sorumlusu onu davet edebilir.',
  ],
  'This invitation was used or has ended. If you have joined with it, sign in.': [
    'این دعوت استفاده شده یا به پایان رسیده است. اگر با آن پیوسته‌اید، وارد شوید.',
    'Bu davet kullanılmış veya sona ermiş. Onunla katıldıysanız oturum açın.',
  ],
  'Your page at {0}': ['صفحهٔ شما در {0}', '{0} sayfanız'],
  'Open your page at {0}': ['باز کردن صفحهٔ شما در {0}', '{0} sayfanızı açın'],
  Open: ['باز کردن', 'Aç', 'to open something'],
  'You will find here what they share with you. They see that you have joined.': [
    'آنچه با شما به اشتراک می‌گذارند اینجاست. آن‌ها می‌بینند که پیوسته‌اید.',
    'Sizinle paylaştıklarını burada bulursunuz. Katıldığınızı görürler.',
  ],
  Join: ['پیوستن', 'Katıl'],
  'This invitation is for another address': ['این دعوت برای نشانی دیگری است', 'Bu davet başka bir adres için'],
  'You are signed in as': ['شما با این نشانی وارد شده‌اید:', 'Şu adresle oturum açtınız:'],
  'Sign in with another account': ['ورود با حساب دیگر', 'Başka bir hesapla oturum aç'],
  'Nothing is open to you here': ['اینجا چیزی برای شما باز نیست', 'Burada size açık bir şey yok'],
  'Ask whoever you know there for an invitation to this address:': [
    'از کسی که آنجا می‌شناسید بخواهید این نشانی را دعوت کند:',
    'Oradan tanıdığınız birinden bu adrese davet isteyin:',
  ],
  'Nothing is shared with you at the moment. You will find it here.': [
    'اکنون چیزی با شما به اشتراک گذاشته نشده است. آن را اینجا خواهید دید.',
    'Şu anda sizinle paylaşılan bir şey yok. Paylaşılınca burada bulursunuz.',
  ],
  'Check your unconfirmed request': ['ببینید درخواست قبلی شما رسیده است یا نه', 'Yarım kalan bir işleminiz var'],
  'Check this request before submitting again. Its message stays out of browser storage.': [
    'پیش از فرستادن دوباره، این درخواست را بررسی کنید. متن آن در مرورگر نمی‌ماند.',
    'Yeniden göndermeden önce sonucuna bakın, belki gönderilmiştir.',
  ],
  Customer: ['مشتری', 'Müşteri'],
  'Light theme': ['نمای روشن', 'Açık tema'],
  'Dark theme': ['نمای تیره', 'Koyu tema'],
  'Sign out': ['خروج', 'Oturumu kapat'],
  'Show that this address is yours': ['نشان دهید این ایمیل از آن شماست', 'Bu adresin size ait olduğunu gösterin'],
  'We have mailed you a code:': ['کدی برایتان ایمیل کردیم:', 'Size bir kod gönderdik:'],
  'Then you find here what you were invited to:': [
    'سپس آنچه را به آن دعوت شده‌اید می‌بینید:',
    'Ardından davet edildiğiniz her şeyi burada bulursunuz:',
  ],
  Code: ['کد', 'Kod'],
  Verify: ['تأیید', 'Doğrula'],
  'Mail me a code': ['کد را برایم ایمیل کنید', 'Bana kod gönder'],

  'Customer portal access': ['دسترسی به پورتال مشتری', 'Müşterinin kendi sayfası'],
  'Invite customer': ['دعوت مشتری', 'Müşteriyi davet et'],
  'Reviewed invitation': ['دعوت مشتری', 'Davet'],
  'Create customer invitation': ['ساخت دعوت مشتری', 'Davet oluştur'],
  'Intended account email': ['ایمیل مشتری', 'Davet edilecek e-posta adresi'],
  'Customer-facing label': ['نامی که مشتری می‌بیند', 'Müşterinin göreceği ad'],
  'Invitation lifetime': ['مدت اعتبار دعوت', 'Davet ne kadar geçerli'],
  '24 hours': ['۲۴ ساعت', '24 saat'],
  '3 days': ['۳ روز', '3 gün'],
  '7 days': ['۷ روز', '7 gün'],
  'I reviewed the original customer, account email and outward label. Case access is not automatic.': [
    'مشتری، ایمیل و نامی که می‌بیند درست است. درخواست‌ها را جداگانه با او به اشتراک می‌گذارید.',
    'Müşteriyi, e-posta adresini ve göreceği adı kontrol ettim.',
  ],
  'This link is available once. Share it with the intended account. No message was sent automatically.': [
    'این پیوند فقط همین یک بار نشان داده می‌شود. خودتان آن را برای مشتری بفرستید.',
    'Bu bağlantı yalnızca şimdi görünür. Müşteriye siz gönderin; kendiliğinden gönderilmedi.',
  ],
  'Open customer invitation': ['باز کردن دعوت', 'Daveti aç'],
  'Copy invitation link': ['کپی پیوند دعوت', 'Davet bağlantısını kopyala'],
  'After a lost acknowledgement, check the original receipt. Its secret cannot be recovered; revoke the saved invitation and create a replacement.':
    [
      'پیوند این دعوت را دیگر نمی‌توان دید. آن را لغو کنید و دعوت تازه‌ای بسازید.',
      'Kaybolan bağlantı yeniden gösterilemez. Daveti iptal edip yenisini oluşturun.',
    ],
  'Invitation revoked': ['دعوت لغو شد', 'Davet iptal edildi'],
  Expires: ['انقضا', 'Bitiş'],
  'Invitation joined': ['با این دعوت پیوسته‌اند', 'Daveti kabul etti'],
  'Invitation expired': ['دعوت منقضی شده', 'Davetin süresi doldu'],
  'Waiting for account verification': ['در انتظار تأیید ایمیل', 'E-posta adresini doğrulaması bekleniyor'],
  'Revoke this invitation and its access': ['لغو دعوت و دسترسی آن', 'Daveti ve erişimini iptal et'],
  'Access revoked': ['دسترسی لغو شد', 'Erişim kaldırıldı'],
  'Customer account joined': ['مشتری پیوسته است', 'Sayfasına katıldı'],
  'They can no longer open the customer page.': ['دیگر نمی‌تواند پورتال را باز کند.', 'Artık müşteri sayfasını açamaz.'],
  'Revoke this customer access': ['لغو دسترسی مشتری', 'Sayfasını kapat'],
})
