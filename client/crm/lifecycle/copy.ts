/*
 * Holds the wording of the data lifecycle pages in Persian and Turkish, keyed by the English text.
 * Components call useText and pass the English sentence to the function they get back, so the key
 * has to match the call letter by letter. The entries follow the pages: general words, the policy,
 * what an erasure removes and keeps, holds, history, archived customers and the erasure journal.
 * Some translations are freer than the key and say in plain words what somebody has to do, so a
 * changed key calls for a look at both of them.
 */
import { defineCopy } from '#client/core/text/defineCopy.ts'

/**
 * Persian comes first and Turkish second in each entry, and swapping them would show people the
 * wrong language. Two short words, Release and Eligible, carry a third string that tells in
 * English what they refer to. A placeholder such as {0} is filled from the arguments after the
 * key: the list of holds passes a customer's name to 'Release the hold: {0}'. Each translation
 * needs the placeholder too, but may move it, as the Turkish for 'Version {0}' puts the number
 * first. Where a name can itself be a translated text, as with the entire workspace, it is
 * translated before it is passed in.
 */
export const { useText } = defineCopy({
  'Data lifecycle': ['نگهداری و حذف داده‌ها', 'Veri saklama ve silme'],
  Customer: ['مشتری', 'Müşteri'],
  'Search customers': ['جستجوی مشتریان', 'Müşteri ara'],
  'No customer fits.': ['مشتری‌ای پیدا نشد.', 'Uyan müşteri yok.'],
  'Choose a file': ['انتخاب فایل', 'Dosya seç'],
  'Version {0}': ['نسخهٔ {0}', '{0}. sürüm'],

  'Retention policy': ['قواعد نگهداری', 'Saklama kuralı'],
  'No retention policy yet': ['هنوز قاعده‌ای نیست', 'Henüz saklama kuralı yok'],
  'Customers can be erased once your business has approved one.': [
    'تا کسب‌وکارتان تعیین نکند اطلاعات چقدر نگه داشته شود، نمی‌توان مشتریان را پاک کرد.',
    'Müşterileri kalıcı olarak silebilmek için önce işletmeniz bir kural belirlemeli.',
  ],
  '{0} days after the latest change or archive': [
    '{0} روز پس از آخرین تغییر یا بایگانی',
    'Son değişiklik ya da arşivden {0} gün sonra',
  ],
  'Nobody can be erased': ['هیچ‌کس پاک نمی‌شود', 'Kimse kalıcı olarak silinemez'],
  'Review policy': ['بررسی قواعد', 'Kuralı düzenle'],
  'Review retention policy': ['قواعد نگهداری اطلاعات', 'Saklama kuralı'],
  'Publish an explicit version approved by your business. No legal retention interval is supplied by the application.':
    [
      'مدتی را بنویسید که کسب‌وکارتان تعیین کرده است. ما مدت قانونی پیشنهاد نمی‌کنیم.',
      'İşletmenizin onayladığı süreyi girin. Yasal süreyi Ririda sizin için belirlemez.',
    ],
  'Minimum retention days after the latest identity change or archive': [
    'حداقل چند روز پس از آخرین تغییر یا بایگانی نگه داشته شود',
    'Son değişiklikten veya arşivlemeden sonra en az kaç gün saklansın',
  ],
  'Business policy approval reference': ['این مدت کجا تأیید شده است', 'Kuralı kim, nerede onayladı'],
  'Protected evidence policy reference': ['قاعدهٔ نگهداری مدارک کجاست', 'Nelerin saklanması gerektiği nerede yazıyor'],
  'Independent protected backup journal reference': [
    'فهرست پاک‌شده‌ها کجا نگهداری می‌شود',
    'Silme günlüğünün yedeği nerede duruyor',
  ],
  'Allow reviewed erasure under this policy': [
    'پاک کردن مشتریان با این قواعد مجاز باشد',
    'Bu kurala göre müşteriler kalıcı olarak silinebilsin',
  ],
  'I reviewed the approved policy and its exact boundaries': [
    'این قواعد درست است',
    'Kuralı ve sınırlarını kontrol ettim',
  ],
  'Publish policy version': ['انتشار قواعد', 'Kuralı yayımla'],

  'Erases canonical profile names and all active or retired contact details.': [
    'نام و همهٔ شماره‌ها و ایمیل‌های مشتری پاک می‌شود، حتی کنارگذاشته‌ها.',
    'Müşterinin adı ve tüm iletişim bilgileri silinir.',
  ],
  'Accounting, issued quotes, mail and message/consent evidence remain with their native owners.': [
    'حسابداری، پیش‌فاکتورهای صادرشده، ایمیل‌ها و سابقهٔ پیام و رضایت می‌مانند.',
    'Muhasebe kayıtları, verilmiş teklifler, e-postalar ve izin kayıtları kalır.',
  ],
  'Cases, Tasks, files, custom properties and immutable audit/import provenance follow the declared protected-evidence policy.':
    [
      'پرونده‌ها، تسک‌ها، فایل‌ها، ویژگی‌ها و سابقهٔ تغییرها طبق قاعدهٔ نگهداری مدارک می‌مانند.',
      'Kayıtlar, görevler, dosyalar ve geçmiş, saklama kuralınıza göre kalır.',
    ],
  'Original IDs and minimal tombstones remain to prevent restoration. Remote provider deletion requires a separate reviewed operation.':
    [
      'فقط شناسه‌ای می‌ماند تا مشتری ناخواسته برنگردد. اطلاعات او نزد سرویس‌های دیگر را باید همان‌جا پاک کنید.',
      'Silinen müşteri geri gelmesin diye numarası kalır. Başka hizmetlerdeki bilgileri ayrıca silmeniz gerekir.',
    ],

  'Legal hold': ['منع حذف', 'Silme yasağı'],
  'Legal holds': ['موارد منع حذف', 'Silme yasakları'],
  'Create legal hold': ['ثبت منع حذف', 'Silme yasağı ekle'],
  'Review hold release': ['برداشتن منع حذف', 'Yasağı kaldır'],
  'The hold remains in immutable history. A release needs its current version and approval reference.': [
    'در سابقه می‌ماند. برای برداشتن آن، بنویسید کجا تأیید شده است.',
    'Yasak geçmişte görünmeye devam eder. Kaldırmayı kimin onayladığını yazın.',
  ],
  'Hold scope': ['برای چه کسی', 'Kimler silinemesin'],
  'Entire workspace': ['کل ورکاسپیس', 'Tüm çalışma alanı'],
  'Hold approval reference': ['کجا تأیید شده است', 'Kim, nerede onayladı'],
  'Place hold': ['ثبت', 'Yasağı ekle'],
  'Release reviewed hold': ['برداشتن', 'Yasağı kaldır'],
  Release: ['برداشتن', 'Kaldır', 'a hold'],
  'Release the hold: {0}': ['برداشتن منع حذف: {0}', 'Yasağı kaldır: {0}'],

  'Earlier policies and released holds': ['قواعد پیشین و منع‌های برداشته‌شده', 'Önceki kurallar ve kaldırılan yasaklar'],
  'Earlier policies': ['قواعد پیشین', 'Önceki kurallar'],
  'Released legal holds': ['منع‌های برداشته‌شده', 'Kaldırılan yasaklar'],
  'Nothing here yet': ['هنوز چیزی اینجا نیست', 'Burada henüz bir şey yok'],

  'Archived customers': ['مشتریان بایگانی‌شده', 'Arşivlenen müşteriler'],
  'Nobody is archived. Only archived customers can be erased.': [
    'کسی بایگانی نشده است. فقط مشتریان بایگانی‌شده را می‌توان پاک کرد.',
    'Arşivde kimse yok. Yalnızca arşivdeki müşteriler kalıcı olarak silinebilir.',
  ],
  Eligible: ['واجد شرایط', 'Uygun', 'for erasure'],
  'Not yet': ['هنوز نه', 'Henüz değil'],
  'Review identity erasure': ['پاک کردن مشتری', 'Kalıcı olarak sil'],
  'This permanent operation erases the reviewed whole identity group and keeps declared protected evidence.': [
    'مشتری با همهٔ پروفایل‌هایش برای همیشه پاک می‌شود. مدارکی که باید بمانند می‌مانند.',
    'Müşteri tüm profilleriyle kalıcı olarak silinir. Saklanması gerekenler kalır. Bu geri alınamaz.',
  ],
  'Original profiles: {0}': ['پروفایل‌ها: {0}', 'Profiller: {0}'],
  'Contact methods: {0}': ['راه‌های تماس: {0}', 'İletişim bilgileri: {0}'],
  'A current legal hold prevents erasure.': ['حذف این مشتری ممنوع شده است.', 'Silme yasağı var, bu müşteri silinemez.'],
  'This exact policy and source are eligible for erasure.': ['این مشتری را می‌توان پاک کرد.', 'Bu müşteri silinebilir.'],
  'Current retention or configuration does not permit erasure.': [
    'طبق قواعد نگهداری، این مشتری را هنوز نمی‌توان پاک کرد.',
    'Saklama süresi dolmadı ya da kural silmeye izin vermiyor.',
  ],
  'Archive every original profile before review.': [
    'نخست همهٔ پروفایل‌های این مشتری را بایگانی کنید.',
    'Önce müşterinin tüm profillerini arşivleyin.',
  ],
  'I reviewed this permanent erasure and retained evidence': [
    'می‌دانم که برای همیشه پاک می‌شود و چه چیزی می‌ماند',
    'Nelerin silineceğini ve nelerin kalacağını kontrol ettim',
  ],
  'Erase reviewed identity': ['پاک کردن', 'Kalıcı olarak sil'],

  'Erasure journal': ['فهرست پاک‌شده‌ها', 'Silme günlüğü'],
  'Export it after each erasure, and keep it apart from your backups. Apply it again after a restore.': [
    'پس از هر بار پاک کردن از آن خروجی بگیرید و جدا از نسخه‌های پشتیبان نگه دارید. اگر نسخهٔ پشتیبانی را بازگرداندید، دوباره آن را اعمال کنید.',
    'Her silmeden sonra günlüğü indirin ve yedeklerinizden ayrı bir yerde saklayın. Bir yedeği geri yüklerseniz günlüğü yeniden uygulayın.',
  ],
  'The server keeps no head of this journal, so nothing can be applied again: ERASURE_ANCHORS is not set.': [
    'سرور آخرین وضعیت این فهرست را نگه نمی‌دارد و نمی‌توان آن را دوباره اعمال کرد: ERASURE_ANCHORS تنظیم نشده است.',
    'Günlük şu anda yeniden uygulanamaz: sunucuda ERASURE_ANCHORS ayarlanmamış.',
  ],
  'This database is older than the journal: erased customers may be back. Apply the journal again.': [
    'این پایگاه داده از فهرست قدیمی‌تر است و شاید مشتریان پاک‌شده برگشته باشند. فهرست را دوباره اعمال کنید.',
    'Bu veritabanı günlükten eski, silinen müşteriler geri gelmiş olabilir. Günlüğü yeniden uygulayın.',
  ],
  'Export journal': ['خروجی گرفتن از فهرست', 'Günlüğü indir'],
  'Export next page': ['خروجی صفحهٔ بعد', 'Sonraki sayfayı indir'],
  'Apply journal again': ['اعمال دوبارهٔ فهرست', 'Günlüğü yeniden uygula'],
  'Reapply retained erasure journal': ['اعمال دوبارهٔ فهرست پاک‌شده‌ها', 'Silme günlüğünü yeniden uygula'],
  'An operator must configure the independently retained latest journal anchor first. Apply every original page in order.':
    [
      'مدیر سرور باید نخست ERASURE_ANCHORS را تنظیم کند. سپس همهٔ صفحه‌ها را به ترتیب اعمال کنید.',
      'Önce sunucuyu yöneten kişi günlüğün son kaydını ayarlamalı. Sayfaları sırayla uygulayın.',
    ],
  'Signed original journal page': ['فایل صفحه', 'Günlük sayfası'],
  'Select a valid bounded signed journal page.': [
    'فایلی را انتخاب کنید که از همین فهرست خروجی گرفته شده است.',
    'Buradan indirilmiş bir günlük sayfası seçin.',
  ],
  'Review restore reapplication': ['بررسی', 'Sayfayı kontrol et'],
  'Reapplies through original sequence: {0}': [
    'تا شمارهٔ {0} دوباره اعمال می‌شود',
    'Şu sıra numarasına kadar uygulanır: {0}',
  ],
  'This is the final page of the configured retained checkpoint.': ['این آخرین صفحه است.', 'Bu, son sayfa.'],
  'More original pages are required after this page.': [
    'پس از این، صفحه‌های دیگری هم هست.',
    'Bundan sonra başka sayfalar da var.',
  ],
  'I reviewed this original signed restore page': ['می‌دانم که این مشتریان دوباره پاک می‌شوند', 'Sayfayı kontrol ettim'],
  'Reapply reviewed erasures': ['پاک کردن دوباره', 'Silmeleri yeniden uygula'],
})
