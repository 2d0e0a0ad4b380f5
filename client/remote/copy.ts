/*
 * Holds the texts of the remote sessions in three languages, from creating a code through sharing
 * and control to requests and their end. The English text is itself the key, and its entry gives
 * the Persian and then the Turkish wording. defineCopy turns the table into useText and textIn,
 * through which the other code asks for a text by its English form. Changing an English text
 * therefore means changing the places that ask for it as well.
 */
import { defineCopy } from '#client/core/text/defineCopy.ts'

/**
 * The order within an entry matters, since nothing but the position tells Persian from Turkish. A
 * few short words have a third string that tells their sense, as High does with quality.
 * Placeholders such as {0} must be kept in both translations but may move: 'Screen of {0}' begins
 * with the name in Turkish. Some texts state rules as plain words, such as 8 digits, 15 minutes,
 * one person for a code and one session at a time, so a change to such a rule has to be made here
 * in all three languages too.
 */
export const { useText, textIn } = defineCopy({
  Remote: ['ریموت', 'Uzaktan'],
  'Show somebody your screen, or see theirs. Nobody sees or does anything before you allow it.': [
    'صفحهٔ خود را به کسی نشان دهید یا صفحهٔ او را ببینید. تا اجازه ندهید کسی چیزی نمی‌بیند و کاری نمی‌کند.',
    'Ekranınızı birine gösterin ya da onunkini görün. Siz izin vermeden kimse bir şey görmez ve yapmaz.',
  ],

  // To begin
  'Show my screen': ['نمایش صفحهٔ من', 'Ekranımı göster'],
  'Get a code, and give it to whoever is to see your screen.': [
    'یک کد بگیرید و آن را به کسی بدهید که باید صفحهٔ شما را ببیند.',
    'Bir kod alın ve ekranınızı görecek kişiye verin.',
  ],
  'Create a code': ['ساخت کد', 'Kod oluştur'],
  'No code was created': ['کدی ساخته نشد', 'Kod oluşturulmadı'],
  'See another screen': ['دیدن صفحهٔ دیگران', 'Başka bir ekranı gör'],
  'Code with 8 digits': ['کد ۸ رقمی', '8 haneli kod'],
  'Whoever shows their screen gives it to you. You can paste the whole invitation.': [
    'کسی که صفحه‌اش را نشان می‌دهد آن را به شما می‌دهد. می‌توانید کل دعوت را بچسبانید.',
    'Ekranını gösteren kişi size verir. Davetin tamamını yapıştırabilirsiniz.',
  ],
  Connect: ['اتصال', 'Bağlan', 'to a screen'],
  'Your code': ['کد شما', 'Kodunuz'],
  'It lets in one person within 15 minutes.': [
    'تا ۱۵ دقیقه یک نفر می‌تواند با آن وارد شود.',
    '15 dakika içinde bir kişiyi içeri alır.',
  ],
  'Copy invitation': ['کپی دعوت', 'Daveti kopyala'],
  'Invitation copied': ['دعوت کپی شد', 'Davet kopyalandı'],
  'The invitation was not copied': ['دعوت کپی نشد', 'Davet kopyalanmadı'],
  'New session': ['نشست جدید', 'Yeni oturum'],

  'This browser cannot show its screen. Use one on a computer.': [
    'این مرورگر نمی‌تواند صفحه‌اش را نشان دهد. از مرورگر رایانه استفاده کنید.',
    'Bu tarayıcı ekranını gösteremez. Bilgisayardaki bir tarayıcıyı kullanın.',
  ],
  'Earlier sessions': ['نشست‌های پیشین', 'Önceki oturumlar'],
  '{0} saw your screen': ['{0} صفحهٔ شما را دید', '{0} ekranınızı gördü'],

  // Two people
  'Remote session': ['نشست ریموت', 'Uzaktan oturum'],
  '{0} sees your screen': ['{0} صفحهٔ شما را می‌بیند', '{0} ekranınızı görüyor'],
  '{0} is here and sees nothing yet': ['{0} اینجاست و هنوز چیزی نمی‌بیند', '{0} burada ve henüz bir şey görmüyor'],
  '{0} uses this page': ['{0} از این صفحه استفاده می‌کند', '{0} bu sayfayı kullanıyor'],
  'Waiting for {0}…': ['در انتظار {0}…', '{0} bekleniyor…'],
  'Type here': ['اینجا بنویسید', 'Buraya yazın'],
  '{0} shows nothing yet': ['{0} هنوز چیزی نشان نمی‌دهد', '{0} henüz bir şey göstermiyor'],
  'Screen of {0}': ['صفحهٔ {0}', '{0} kişisinin ekranı'],
  'Share screen': ['اشتراک‌گذاری صفحه', 'Ekranı paylaş'],
  'Stop sharing': ['پایان اشتراک‌گذاری', 'Paylaşımı durdur'],
  'The screen is not shared': ['صفحه به اشتراک گذاشته نشد', 'Ekran paylaşılmadı'],
  'Picture quality': ['کیفیت تصویر', 'Görüntü kalitesi'],
  High: ['بالا', 'Yüksek', 'quality'],
  Balanced: ['متعادل', 'Dengeli'],
  'Data saver': ['کم‌مصرف', 'Veri tasarrufu'],
  'Only pages of Ririda can be controlled: choose this tab if you want help there.': [
    'فقط صفحه‌های ریریدا را می‌توان کنترل کرد: اگر اینجا کمک می‌خواهید همین برگه را انتخاب کنید.',
    'Yalnızca Ririda sayfaları kontrol edilebilir: Burada yardım istiyorsanız bu sekmeyi seçin.',
  ],
  'Ask for control': ['درخواست کنترل', 'Kontrol iste'],
  'Waiting for their consent…': ['در انتظار اجازهٔ او…', 'Onayı bekleniyor…'],
  '{0} did not give you control': ['{0} کنترل را به شما نداد', '{0} size kontrol vermedi'],
  'You can click and type in the picture.': [
    'می‌توانید در تصویر کلیک و تایپ کنید.',
    'Görüntüde tıklayabilir ve yazabilirsiniz.',
  ],
  'Give control back': ['پس دادن کنترل', 'Kontrolü geri ver'],
  '{0} asks to use this page': ['{0} می‌خواهد از این صفحه استفاده کند', '{0} bu sayfayı kullanmak istiyor'],
  'They can click and type here in your name, until you stop it.': [
    'تا وقتی متوقفش نکنید، می‌تواند اینجا به نام شما کلیک و تایپ کند.',
    'Siz durdurana kadar burada sizin adınıza tıklayıp yazabilir.',
  ],
  'Allow control': ['اجازهٔ کنترل', 'Kontrole izin ver'],
  'Stop control': ['پایان کنترل', 'Kontrolü durdur'],
  'The session did not end': ['نشست پایان نیافت', 'Oturum sonlandırılamadı'],
  'This session is open in another tab or device.': [
    'این نشست در برگه یا دستگاه دیگری باز است.',
    'Bu oturum başka bir sekmede veya cihazda açık.',
  ],

  // Requests
  'Request Remote': ['درخواست ریموت', 'Uzaktan destek iste'],
  'Do you want to send the Remote request to {0}?': [
    'می‌خواهید درخواست ریموت برای {0} ارسال شود؟',
    '{0} için uzaktan destek isteği gönderilsin mi?',
  ],
  'Send request': ['ارسال درخواست', 'İsteği gönder'],
  'Remote support request': ['درخواست پشتیبانی ریموت', 'Uzaktan destek isteği'],
  '{0} would like to help you through Remote.': [
    '{0} می‌خواهد از طریق ریموت به شما کمک کند.',
    '{0} size uzaktan yardımcı olmak istiyor.',
  ],
  'Request sent to {0}.': ['درخواست برای {0} ارسال شد.', 'İstek {0} için gönderildi.'],
  'This permission is for this session only. You choose the screen to share and can end the session at any time. Control requires a separate approval.':
    [
      'این اجازه فقط برای همین نشست است. صفحه‌ای را که به اشتراک گذاشته می‌شود شما انتخاب می‌کنید و هر زمان می‌توانید نشست را پایان دهید. کنترل به تأیید جداگانه نیاز دارد.',
      'Bu izin yalnızca bu oturum içindir. Paylaşılacak ekranı siz seçersiniz ve istediğiniz zaman sonlandırabilirsiniz. Kontrol için ayrıca onay gerekir.',
    ],
  'Request declined': ['درخواست رد شد', 'İstek reddedildi'],
  'Request cancelled': ['درخواست لغو شد', 'İstek iptal edildi'],
  'Session ended': ['نشست پایان یافت', 'Oturum sona erdi'],
  'Request expired': ['درخواست منقضی شد', 'İsteğin süresi doldu'],
  'The code has expired': ['زمان کد به پایان رسید', 'Kodun süresi doldu'],
  'Accept and open Remote': ['پذیرش و باز کردن ریموت', 'Kabul et ve Remote’u aç'],
  Decline: ['رد درخواست', 'Reddet', 'a request'],
  'Waiting for their response': ['در انتظار پاسخ کاربر', 'Yanıt bekleniyor'],
  'Cancel request': ['لغو درخواست', 'İsteği iptal et'],
  'Open this session': ['باز کردن همین نشست', 'Bu oturumu aç'],
  'End the session with {0}?': ['نشست با {0} پایان یابد؟', '{0} ile oturum bitirilsin mi?'],
  'You can only be in one session at a time.': [
    'در هر زمان فقط در یک نشست می‌توانید باشید.',
    'Aynı anda yalnızca bir oturumda olabilirsiniz.',
  ],
  'Stay in the session': ['ماندن در نشست', 'Oturumda kal'],
  'End session': ['پایان نشست', 'Oturumu bitir'],
  'The request was not answered': ['به درخواست پاسخ داده نشد', 'İstek yanıtlanmadı'],

  // As a widget of the simple home
  Code: ['کد', 'Kod'],
  Join: ['پیوستن', 'Katıl'],
})
