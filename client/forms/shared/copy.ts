/*
 * Holds the words of the form controls in other languages and gives them out through `useText`.
 * The English sentence is itself the key, followed by a pair: Persian first, Turkish second. A
 * control calls `useText` for its `t` and asks with the English sentence, as in `t('Choose
 * file')`. A new wording in English therefore has to be changed in two places, here and in the
 * calls that use it, or the two no longer meet.
 */
import { defineCopy } from '#client/core/text/defineCopy.ts'

/**
 * Both halves of a pair are plain strings, so the compiler does not notice when they are swapped.
 * `{0}` marks where a value goes, and has to stay in both translations: 'Signed by {0}' ends with
 * it in Persian and in Turkish. The place may differ from the English where the grammar asks for
 * it. A translation need not be literal either: 'Location title' reads as the kind of place in
 * Persian. Examples such as example.com stay in Latin letters in both languages, since people type
 * them that way.
 */
export const { useText } = defineCopy({
  'Create Space': ['ایجاد فضا', 'Alan oluştur'],
  'Forms lie in a space, and there is none yet.': [
    'فرم‌ها در یک فضا قرار می‌گیرند و هنوز فضایی نیست.',
    'Formlar da listeler gibi bir alanda durur. Henüz böyle bir alan yok.',
  ],
  'Your answers may not have arrived yet. They are still here.': [
    'شاید پاسخ‌های شما هنوز نرسیده باشد. همه همین‌جا هستند.',
    'Yanıtlarınız henüz ulaşmamış olabilir. Hepsi hâlâ burada.',
  ],
  'Looking whether what you sent has arrived…': [
    'بررسی می‌شود که آنچه فرستاده‌اید رسیده است یا نه…',
    'Gönderdiklerinizin ulaşıp ulaşmadığına bakılıyor…',
  ],
  'It is not known yet whether what you sent has arrived.': [
    'هنوز معلوم نیست که آنچه فرستاده‌اید رسیده است یا نه.',
    'Gönderdiklerinizin ulaşıp ulaşmadığı henüz bilinmiyor.',
  ],
  'What you sent before has not arrived. Please send it again.': [
    'آنچه پیش‌تر فرستاده بودید نرسیده است. لطفاً دوباره بفرستید.',
    'Daha önce gönderdikleriniz ulaşmadı. Lütfen yeniden gönderin.',
  ],
  'Choose series / complete later': ['انتخاب سری / تکمیل بعدی', 'Seri seçin / sonra doldurun'],
  'Add outside person': ['افزودن فرد بیرونی', 'Harici kişi ekle'],
  'Add person': ['افزودن شخص', 'Kişi ekle'],
  'Select task': ['انتخاب تسک', 'Görev seç'],
  'Choose date': ['انتخاب تاریخ', 'Tarih seç'],
  'Choose file': ['انتخاب فایل', 'Dosya seç'],
  'Choose one of the answers that are offered.': [
    'یکی از پاسخ‌های پیشنهادی را انتخاب کنید.',
    'Sunulan yanıtlardan birini seçin.',
  ],
  'Enter a number.': ['یک عدد وارد کنید.', 'Bir sayı girin.'],
  'Files are sent with the form itself, not with its preview.': [
    'فایل‌ها با خود فرم فرستاده می‌شوند، نه با پیش‌نمایش آن.',
    'Dosyalar önizlemeyle değil, formun kendisiyle gönderilir.',
  ],
  'First name': ['نام', 'Ad'],
  'From date': ['از تاریخ', 'Başlangıç tarihi'],
  'Last name': ['نام خانوادگی', 'Soyad'],
  'Location title': ['نوع مکان', 'Konum başlığı'],
  'N/A': ['ثبت نشده', 'Yok'],
  'Please answer this.': ['لطفاً به این پاسخ دهید.', 'Lütfen bunu yanıtlayın.'],
  'Optional email': ['ایمیل اختیاری', 'İsteğe bağlı e-posta'],
  'Select...': ['انتخاب کنید', 'Seçiniz...'],
  'Select location title': ['انتخاب عنوان مکان', 'Konum başlığı seçin'],
  'Signed by {0}': ['امضا شده توسط {0}', 'İmzalayan: {0}'],
  'Signed {0}': ['زمان امضا: {0}', 'İmza zamanı: {0}'],
  'Somebody of the team fills this in.': ['همکاران ما این بخش را پر می‌کنند.', 'Bunu ekipten biri doldurur.'],
  'The official number comes later.': ['شمارهٔ رسمی بعداً صادر می‌شود.', 'Resmî numara daha sonra verilir.'],
  'The official number comes when the form is sent.': [
    'شمارهٔ رسمی هنگام ارسال فرم صادر می‌شود.',
    'Resmî numara form gönderildiğinde verilir.',
  ],
  'The second comes before the first.': ['دومی پیش از اولی است.', 'İkincisi ilkinden önce.'],
  'This answer can not be read. Please enter it anew.': [
    'این پاسخ خوانده نمی‌شود. لطفاً دوباره وارد کنید.',
    'Bu yanıt okunamıyor. Lütfen yeniden girin.',
  ],
  'This is no day of the calendar.': ['این روز در تقویم نیست.', 'Takvimde böyle bir gün yok.'],
  'This is no time of day.': ['این ساعت درست نیست.', 'Bu geçerli bir saat değil.'],
  'To date': ['تا تاریخ', 'Bitiş tarihi'],
  'Type a link such as example.com.': ['پیوندی مانند example.com بنویسید.', 'example.com gibi bir bağlantı yazın.'],
  'Type an address such as sara@example.com.': [
    'نشانی ایمیلی مانند sara@example.com بنویسید.',
    'sara@example.com gibi bir adres yazın.',
  ],
  'Type the number with its area code.': ['شماره را همراه با پیش‌شماره بنویسید.', 'Numarayı alan koduyla yazın.'],
  'Workspace users': ['کاربران ورکاسپیس', 'Çalışma alanı kullanıcıları'],
})
