/*
 * Holds the wording of panel support in three languages, for the staff side and for the customer's
 * portal alike. The English sentence is itself the key, and its value is a pair with Persian first
 * and Turkish second. Components get their texts by calling the hook that comes out of this table
 * and passing it the English sentence. The groups follow the screens: states and scopes, the
 * connected panel, connecting it, asking the customer, and the customer's own decision.
 */
import { defineCopy } from '#client/core/text/defineCopy.ts'

/**
 * A key has to match the call letter by letter, including the curly apostrophe in “customer’s” and
 * the full stop at the end. Whoever rewords an English sentence has to change it here and at its
 * callers together. The order inside a pair carries the language, so swapping the two would show
 * Turkish to Persian readers. The translations follow the meaning and not the words: “Access hours
 * (within original deadline)” is just “how many hours” in both. A change to the meaning of an
 * English sentence therefore needs a look at both others.
 */
export const { useText } = defineCopy({
  'Sender lines': ['خطوط ارسال', 'Hatlar'],
  Balance: ['موجودی', 'Bakiye'],
  'Waiting for the customer': ['در انتظار مشتری', 'Müşteri bekleniyor'],
  'Waiting for your decision': ['در انتظار تصمیم شما', 'Kararınız bekleniyor'],
  Withdrawn: ['پس‌گرفته‌شده', 'Geri çekildi'],
  Expired: ['منقضی', 'Süresi doldu'],

  'Panel of the customer': ['پنل مشتری', 'Müşterinin SMS paneli'],
  'Connect the customer’s own SMS account. Nothing is sent from it, and it shows nothing until they agree.': [
    'حساب پیامک خود مشتری را وصل کنید. چیزی از آن فرستاده نمی‌شود و تا مشتری نپذیرد چیزی نشان داده نمی‌شود.',
    'Müşterinin kendi SMS hesabını bağlayın. Buradan mesaj gönderilmez; müşteri izin verene kadar hiçbir şey görünmez.',
  ],
  'It does not let us in any more. Connect it again.': [
    'این پنل دیگر اجازهٔ ورود نمی‌دهد. دوباره آن را وصل کنید.',
    'Hesaba girilemiyor. Yeniden bağlayın.',
  ],
  'Whoever configures the CRM can connect it.': [
    'مدیر بخش مشتریان می‌تواند آن را وصل کند.',
    'CRM’i yöneten kişi bağlayabilir.',
  ],
  'Ask for support access': ['درخواست دسترسی برای پشتیبانی', 'Müşteriden izin iste'],
  'Change panel': ['تغییر پنل', 'Paneli değiştir'],
  'Connect panel': ['اتصال پنل', 'SMS paneli bağla'],
  'More support requests': ['درخواست‌های بیشتر', 'Daha fazla destek isteği'],
  'Read approved panel data': ['دیدن پنل', 'Panele bak'],
  'Withdraw this support request': ['پس گرفتن این درخواست', 'İsteği geri al'],
  'Current approved provider data': ['اطلاعات پنل', 'Müşterinin izin verdiği bilgiler'],
  'Current approved provider access unavailable.': ['اکنون به پنل دسترسی نیست.', 'Panele şu anda bakılamıyor.'],
  Hide: ['پنهان کردن', 'Gizle'],

  'The key is kept encrypted and sends nothing. Another panel or person ends all access given before.': [
    'کلید رمزنگاری می‌شود و چیزی با آن فرستاده نمی‌شود. اگر پنل یا شخص را عوض کنید، همهٔ دسترسی‌های پیشین پایان می‌یابد.',
    'Anahtar şifreli saklanır; onunla hiçbir şey gönderilmez. Paneli ya da kişiyi değiştirirseniz önceki izinler sona erer.',
  ],
  'Check and connect': ['بررسی و اتصال', 'Kontrol et ve bağla'],
  'Forget this panel': ['برداشتن این پنل', 'Bu paneli unut'],
  'Invite customer': ['دعوت مشتری', 'Müşteriyi davet et'],
  'Nobody of this customer has joined their portal yet. They decide there who reads the panel.': [
    'هنوز کسی از این مشتری به پورتال نپیوسته است. مشتری آنجا تصمیم می‌گیرد چه کسی پنل را ببیند.',
    'Bu müşteriden henüz kimse kendi sayfasına katılmadı. Panele kimin bakabileceğine orada karar verirler.',
  ],
  'Who decides for the customer': ['چه کسی از سوی مشتری تصمیم می‌گیرد', 'Müşteri adına kim karar verir'],
  'How do you know that this panel is theirs?': [
    'از کجا می‌دانید این پنل از آنِ مشتری است؟',
    'Bu panelin müşteriye ait olduğunu nereden biliyorsunuz?',
  ],
  'I have checked that this panel belongs to this customer.': [
    'این پنل از آنِ همین مشتری است.',
    'Panelin bu müşteriye ait olduğunu kontrol ettim.',
  ],

  'The customer decides in their portal, and can end it at any time.': [
    'مشتری در پورتال تصمیم می‌گیرد و هر زمان می‌تواند به آن پایان دهد.',
    'Müşteri buna kendi sayfasında karar verir ve izni istediği zaman geri alabilir.',
  ],
  'Ask the customer': ['درخواست از مشتری', 'Müşteriden iste'],
  'Support person': ['همکار پشتیبان', 'Destek veren kişi'],
  'Name that the customer reads': ['نامی که مشتری می‌بیند', 'Müşterinin gördüğü ad'],
  Reason: ['دلیل', 'Neden'],
  'For how many hours': ['برای چند ساعت', 'Kaç saat için'],
  'The customer has to agree in this time, and access ends with it.': [
    'مشتری باید در همین زمان بپذیرد و دسترسی با آن پایان می‌یابد.',
    'Müşteri bu süre içinde izin vermelidir. Süre dolunca izin de biter.',
  ],
  'Allow sender-line reading': ['دیدن خطوط ارسال', 'Hatları görebilsin'],
  'Allow balance reading': ['دیدن موجودی', 'Bakiyeyi görebilsin'],

  'Panel support access': ['دسترسی پشتیبانی به پنل پیامک شما', 'SMS panelinize bakma izni'],
  'Approve only the named support person, read scopes and expiry you need. You can withdraw access.': [
    'ببینید چه کسی، چه چیزی را و تا کی می‌بیند. هر زمان می‌توانید دسترسی را پس بگیرید.',
    'Kimin, neleri, ne kadar süreyle görebileceğini siz seçersiniz. İzni istediğiniz zaman geri alabilirsiniz.',
  ],
  'Review support access': ['بررسی درخواست', 'İsteğe bak'],
  'Review this support person and original panel': ['چه کسی پنل را می‌بیند', 'Kim, hangi panele bakmak istiyor?'],
  'Access hours (within original deadline)': ['چند ساعت', 'Kaç saat'],
  'It ends at the latest': ['حداکثر تا', 'En geç bitiş'],
  'The original account access changed. Approval is unavailable; you can decline or withdraw the request.': [
    'این حساب تغییر کرده است و دیگر نمی‌توان دسترسی داد. می‌توانید درخواست را رد کنید یا پس بگیرید.',
    'SMS hesabı değişti, bu yüzden artık izin verilemiyor. İsteği reddedebilirsiniz.',
  ],
  'I reviewed this named support person, panel, scope and expiry.': [
    'می‌دانم چه کسی، چه چیزی را و تا کی می‌بیند.',
    'Kişiyi, paneli, neleri göreceğini ve süreyi kontrol ettim.',
  ],
  'Approve scoped access': ['اجازهٔ دسترسی', 'İzin ver'],
  'Decline access': ['رد کردن', 'Reddet'],
  'Withdraw access': ['پس گرفتن دسترسی', 'İzni geri al'],
})
