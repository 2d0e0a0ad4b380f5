/*
 * Holds the wording of the workspace rules in Persian and Turkish, keyed by the English text
 * itself. The panels and the form hook of this folder get their t from the useText made here and
 * call it with the English sentence. That sentence is therefore both what is looked up and what an
 * English reader sees in the source, and rewording it means changing the key here and the call
 * together. The groups follow the page from top to bottom: sharing, signing in, keeping messages,
 * work schedule.
 */
import { defineCopy } from '#client/core/text/defineCopy.ts'

/**
 * Each pair is Persian first, Turkish second; swapping them would still type-check as two strings.
 * {0} marks the place of a value and has to appear in both translations, though its position may
 * follow the grammar of the language. The notice about older messages has separate keys for none,
 * one and several, because the sentences differ in more than the number: only the last one carries
 * {0}. Punctuation belongs to the key as well, such as the curly quotes around “Workspace API” and
 * the single character … after “Counting older messages”, so a straight quote or three dots would
 * be a different key.
 */
export const { useText } = defineCopy({
  'Workspace rules': ['قوانین ورکاسپیس', 'Çalışma alanı kuralları'],
  'Workspace rules saved': ['قوانین ورکاسپیس ذخیره شد', 'Çalışma alanı kuralları kaydedildi'],

  Sharing: ['اشتراک‌گذاری', 'Paylaşım'],
  'Who may ask for access, and what may leave the workspace.': [
    'چه کسی می‌تواند دسترسی بخواهد و چه چیزی می‌تواند از ورکاسپیس بیرون برود.',
    'Kimler erişim isteyebilir ve çalışma alanından neler çıkabilir.',
  ],
  'Request Access': ['درخواست دسترسی', 'Erişim isteği'],
  'Allow members/guests to request item access. Owners can approve/deny.': [
    'اعضا و مهمان‌ها بتوانند دسترسی به موارد را درخواست کنند. مالک‌ها تأیید یا رد می‌کنند.',
    'Üyeler ve misafirler öğelere erişim isteyebilir. Sahipler onaylar veya reddeder.',
  ],
  'Allow members/guests outside workspace to request access.': [
    'اعضا و مهمان‌های بیرون از ورکاسپیس هم بتوانند درخواست دسترسی بدهند.',
    'Çalışma alanı dışındaki üyeler ve misafirler de erişim isteyebilir.',
  ],
  'Allow members to request edit access from view-only.': [
    'اعضایی که فقط می‌بینند بتوانند اجازهٔ ویرایش بخواهند.',
    'Yalnızca görüntüleyen üyeler düzenleme erişimi isteyebilir.',
  ],
  'Make new Spaces private': ['خصوصی بودن فضاهای جدید', 'Yeni alanlar özel olsun'],
  'Default all newly created spaces to private.': [
    'هر فضای تازه در آغاز خصوصی باشد.',
    'Yeni oluşturulan tüm alanlar başlangıçta özel olur.',
  ],
  'Allow admins to manage private Spaces': [
    'مدیریت فضاهای خصوصی توسط مدیران',
    'Yöneticiler özel alanları yönetebilsin',
  ],
  'Admins can add/remove people and transfer ownership.': [
    'مدیران می‌توانند افراد را اضافه و حذف کنند و مالکیت را واگذار کنند.',
    'Yöneticiler kişi ekleyip çıkarabilir ve sahipliği devredebilir.',
  ],
  'Allow admins to manage private Custom Fields': [
    'مدیریت فیلدهای سفارشی خصوصی توسط مدیران',
    'Yöneticiler gizli ek alanları yönetebilsin',
  ],
  'Admins can see/edit all private custom fields.': [
    'مدیران می‌توانند همهٔ فیلدهای سفارشی خصوصی را ببینند و ویرایش کنند.',
    'Yöneticiler gizli ek alanların hepsini görebilir ve düzenleyebilir.',
  ],
  'Private Attachment Links': ['پیوند خصوصی پیوست‌ها', 'Özel ek bağlantıları'],
  'Require authenticated session for attachment links.': [
    'پیوند پیوست‌ها فقط برای افراد واردشده باز شود.',
    'Ek bağlantıları yalnızca oturum açmış kişilere açılır.',
  ],
  'Account Authenticated Forms': ['فرم‌ها فقط با حساب کاربری', 'Hesapla doğrulanan formlar'],
  'Require authenticated users for forms access.': [
    'فرم‌ها فقط برای افراد واردشده باز شوند.',
    'Formlar yalnızca oturum açmış kişilere açılır.',
  ],
  'Block public sharing': ['جلوگیری از اشتراک‌گذاری عمومی', 'Herkese açık paylaşımı engelle'],
  'Prevent future public sharing links.': [
    'از این پس پیوند عمومی ساخته نشود.',
    'Bundan sonra herkese açık bağlantı oluşturulmaz.',
  ],

  'Signing in': ['ورود', 'Oturum açma'],
  'Holds for everybody in this workspace. Of several workspaces, the strictest rule counts.': [
    'برای همهٔ افراد این ورکاسپیس است. اگر کسی در چند ورکاسپیس باشد، سخت‌گیرانه‌ترین قانون معتبر است.',
    'Bu çalışma alanındaki herkes için geçerlidir. Birden fazla çalışma alanında en katı kural sayılır.',
  ],
  'Ask for a code on every new device': ['در هر دستگاه تازه کد خواسته شود', 'Her yeni cihazda kod sor'],
  'Besides the password, whatever people have chosen for themselves.': [
    'افزون بر رمز عبور، هر چه افراد برای خودشان انتخاب کرده باشند.',
    'Kişiler kendileri için ne seçmiş olursa olsun, şifreye ek olarak.',
  ],
  'Only through the identity provider': ['فقط از راه ارائه‌دهندهٔ هویت', 'Yalnızca kimlik sağlayıcı üzerinden'],
  'For people whose accounts this workspace has made, as soon as the section “Workspace API” names a provider.': [
    'برای کسانی که این ورکاسپیس حسابشان را ساخته است، همین که در بخش «API ورکاسپیس» ارائه‌دهنده‌ای تعیین شود.',
    'Hesabını bu çalışma alanının açtığı kişiler için, “Çalışma alanı API’si” bölümünde bir sağlayıcı belirtildiği anda.',
  ],
  'Sign in again after': ['ورود دوباره پس از', 'Yeniden oturum açma süresi'],
  'Sign out without activity after': ['خروج خودکار پس از بی‌فعالیتی', 'İşlem yapılmazsa çıkış süresi'],
  'New password after': ['رمز تازه پس از', 'Yeni şifre süresi'],
  'Never expires': ['هرگز منقضی نمی‌شود', 'Süresi dolmaz'],

  'For how long the channels of the workspace keep their messages.': [
    'کانال‌های ورکاسپیس پیام‌هایشان را تا کی نگه می‌دارند.',
    'Çalışma alanının kanalları mesajlarını ne kadar süre saklar.',
  ],
  'Delete messages after': ['حذف پیام‌ها پس از', 'Mesajları silme süresi'],
  Never: ['هرگز', 'Hiçbir zaman'],
  'Pinned messages stay, and so does a message for as long as it has newer replies.': [
    'پیام‌های سنجاق‌شده می‌مانند، و هر پیام تا وقتی پاسخ تازه‌تری دارد نیز می‌ماند.',
    'Sabitlenen mesajlar kalır; daha yeni yanıtları olan bir mesaj da o sürece kalır.',
  ],
  'Counting older messages…': ['در حال شمردن پیام‌های قدیمی‌تر…', 'Eski mesajlar sayılıyor…'],
  'No message is that old yet.': ['هنوز هیچ پیامی این‌قدر قدیمی نیست.', 'Henüz o kadar eski bir mesaj yok.'],
  'One message is older. From tomorrow on it is deleted for everybody, and nobody can bring it back.': [
    'یک پیام قدیمی‌تر است. از فردا برای همه حذف می‌شود و کسی نمی‌تواند آن را برگرداند.',
    'Bir mesaj daha eski. Yarından itibaren herkes için silinir ve kimse geri getiremez.',
  ],
  '{0} messages are older. From tomorrow on they are deleted for everybody, and nobody can bring them back.': [
    '{0} پیام قدیمی‌ترند. از فردا برای همه حذف می‌شوند و کسی نمی‌تواند آن‌ها را برگرداند.',
    '{0} mesaj daha eski. Yarından itibaren herkes için silinirler ve kimse geri getiremez.',
  ],

  'Work schedule': ['برنامهٔ کاری', 'Çalışma programı'],
  'The days and hours at which the workspace works.': [
    'روزها و ساعت‌هایی که ورکاسپیس کار می‌کند.',
    'Çalışma alanının çalıştığı günler ve saatler.',
  ],
  'Dates are shown in': ['تاریخ‌ها نمایش داده شوند با', 'Tarihlerin gösterildiği takvim'],
  'The calendar of each person’s language': ['تقویم زبان هر فرد', 'Her kişinin dilindeki takvim'],
  'The Gregorian calendar': ['تقویم میلادی', 'Miladi takvim'],
  'The Persian calendar': ['تقویم شمسی', 'İran takvimi'],
})
