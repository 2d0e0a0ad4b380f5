/*
 * Holds the interface texts of the template screens, the picker and the editors, with their
 * translations. The English text is the key, and each entry gives the Persian text first and the
 * Turkish one second. Components take useText from here and call the t that it returns with the
 * English words. Messages and emails share the table, since the fields and the list are shared as
 * well.
 */
import { defineCopy } from '#client/core/text/defineCopy.ts'

/**
 * A key must match the text passed to t letter by letter, with its punctuation, so rewording an
 * English text means changing it here and at each call together. The order of the translations
 * matters too: swapped, Turkish readers would get Persian. A placeholder such as {0} has to be
 * kept in each translation but may move: version 3 is 'Version 3' in English and '3. sürüm' in
 * Turkish, where the number comes first. Service and Marketing are the labels that usePurposeLabel
 * asks for. 'There are no templates yet.' is also looked up word for word by the test of the
 * picker.
 */
export const { useText } = defineCopy({
  'Message templates': ['قالب‌های پیام', 'Mesaj şablonları'],
  'Reusable text for replies and campaigns, with preserved versions.': [
    'متن‌های آماده برای پاسخ‌ها و کمپین‌ها، با نسخه‌های حفظ‌شده.',
    'Yanıtlar ve kampanyalar için hazır metinler; sürümleri saklanır.',
  ],
  'New template': ['قالب جدید', 'Yeni şablon'],
  'Search templates': ['جستجوی قالب‌ها', 'Şablonlarda ara'],
  'Message purpose': ['هدف پیام', 'Mesajın amacı'],
  Service: ['خدمت', 'Hizmet'],
  Marketing: ['بازاریابی', 'Pazarlama'],
  'No templates found.': ['قالبی پیدا نشد.', 'Şablon bulunamadı.'],
  'Write once what you answer again and again. It is offered wherever somebody writes to a customer.': [
    'آنچه را بارها پاسخ می‌دهید یک بار بنویسید. هر جا کسی به مشتری پیام می‌دهد پیشنهاد می‌شود.',
    'Sık sık verdiğiniz yanıtları bir kez yazın. Müşteriye yazılan her yerde önerilir.',
  ],
  'Version {0}': ['نسخهٔ {0}', '{0}. sürüm'],
  'Version history': ['سابقهٔ نسخه‌ها', 'Sürüm geçmişi'],
  'Older versions': ['نسخه‌های پیشین', 'Eski sürümler'],
  'More templates': ['قالب‌های بیشتر', 'Daha fazla şablon'],
  'Message template': ['قالب پیام', 'Mesaj şablonu'],
  'Start with reusable content': ['شروع با متن آماده', 'Hazır metinle başla'],
  'Write your own or choose an example': [
    'خودتان بنویسید یا نمونه‌ای انتخاب کنید',
    'Kendiniz yazın veya bir örnek seçin',
  ],
  'Examples are drafts. Review content and recipient consent; no message is sent.': [
    'نمونه‌ها پیش‌نویس‌اند. متن و رضایت گیرنده را بازبینی کنید؛ پیامی ارسال نمی‌شود.',
    'Örnekler taslaktır. İçeriği ve alıcının iznini inceleyin; mesaj gönderilmez.',
  ],
  'Template name': ['نام قالب', 'Şablon adı', 'of a message'],
  'Language (such as fa or en)': ['زبان (مانند fa یا en)', 'Dil (fa veya en gibi)'],
  'Template text': ['متن قالب', 'Şablon metni'],
  'Add a variable to the end of the text': ['افزودن متغیر به انتهای متن', 'Metnin sonuna değişken ekle'],
  'Record title requires a linked record. Campaign templates must omit this variable.': [
    'عنوان پرونده به پروندهٔ مرتبط نیاز دارد. قالب‌های کمپین نباید این متغیر را داشته باشند.',
    'Kayıt başlığı için bağlı bir kayıt gerekir. Kampanya şablonlarında bu değişken olmamalıdır.',
  ],
  'Publish new version': ['انتشار نسخهٔ تازه', 'Yeni sürüm yayımla'],
  'Estimated SMS segments': ['تعداد تقریبی بخش‌های پیامک', 'Tahmini SMS parçası'],
  'Final segments and charges depend on the provider and personalized text.': [
    'تعداد نهایی بخش‌ها و هزینه به ارائه‌دهنده و متن شخصی‌سازی‌شده بستگی دارد.',
    'Son parça sayısı ve ücret, sağlayıcıya ve kişiselleştirilmiş metne bağlıdır.',
  ],
  'Email templates': ['قالب‌های ایمیل', 'E-posta şablonları'],
  'Preserved subjects and messages for reviewed customer email.': [
    'موضوع‌ها و متن‌های حفظ‌شده برای ایمیل‌های بازبینی‌شدهٔ مشتریان.',
    'İncelenmiş müşteri e-postaları için saklanan konular ve metinler.',
  ],
  'Write what your next email campaign says. Each campaign keeps the version that it began with.': [
    'متن کمپین ایمیلی بعدی خود را بنویسید. هر کمپین نسخه‌ای را که با آن آغاز شده نگه می‌دارد.',
    'Bir sonraki e-posta kampanyanızın metnini yazın. Her kampanya başladığı sürümü korur.',
  ],
  'New email template': ['قالب ایمیل جدید', 'Yeni e-posta şablonu'],
  'Edit email template': ['ویرایش قالب ایمیل', 'E-posta şablonunu düzenle'],
  'Search email templates': ['جستجوی قالب‌های ایمیل', 'E-posta şablonlarında ara'],
  'Email purpose': ['هدف ایمیل', 'E-postanın amacı'],
  'Email subject': ['موضوع ایمیل', 'E-posta konusu'],
  'Email message': ['متن ایمیل', 'E-posta metni'],
  'Examples are drafts. Review content and consent; no email is sent.': [
    'نمونه‌ها پیش‌نویس‌اند. متن و رضایت را بازبینی کنید؛ ایمیلی ارسال نمی‌شود.',
    'Örnekler taslaktır. İçeriği ve izni inceleyin; e-posta gönderilmez.',
  ],
  'Save version': ['ذخیرهٔ نسخه', 'Sürümü kaydet'],
  'There are no templates yet.': ['هنوز قالبی نیست.', 'Henüz şablon yok.'],
  'Look after templates': ['رسیدگی به قالب‌ها', 'Şablonları düzenle'],
})
