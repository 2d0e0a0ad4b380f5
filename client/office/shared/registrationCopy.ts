import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  Completion: ['تکمیل فیلد', 'Alanın doldurulması'],
  'Fixed series': ['سری از پیش تعیین‌شده', 'Sabit seri'],
  'Choose when completing': ['انتخاب هنگام تکمیل', 'Doldururken seçilir'],
  'Allow later completion': ['قابل واگذاری برای تکمیل بعدی', 'Sonradan doldurulabilir'],
  'Approved series': ['سری مجاز', 'Onaylı seri'],
  'Select a series': ['انتخاب کنید', 'Bir seri seçin'],
  'Issue number': ['زمان صدور', 'Numaranın verilmesi'],
  'On successful submission / creation': ['هنگام ثبت موفق', 'Başarıyla gönderilince / oluşturulunca'],
  'On formal registration / finalization': ['هنگام ثبت رسمی / نهایی‌سازی', 'Resmî kayıtta / kesinleştirmede'],
  'The server generates and locks the official number. Only the head of Systems and Procedures creates numbering series.':
    [
      'شماره نهایی به‌صورت خودکار صادر و قفل می‌شود. فقط مدیر سیستم‌ها و روش‌ها می‌تواند سری جدید تعریف کند.',
      'Numara kendiliğinden verilir ve değiştirilemez. Yeni serileri yalnızca Sistemler ve Prosedürler yöneticisi oluşturur.',
    ],
  'Configure numbering series': ['تنظیم سری‌های شماره‌گذاری', 'Numaralandırma serilerini yapılandır'],
  'Read-only official registration number': ['شماره رسمی غیرقابل ویرایش', 'Resmî kayıt numarası (değiştirilemez)'],
  'Numbering series': ['سری شماره‌گذاری', 'Numaralandırma serisi'],
  'Choose series / complete later': ['انتخاب سری / تکمیل بعدی', 'Seri seçin / sonra doldurun'],
  'The official number is generated on registration and cannot be edited.': [
    'شماره رسمی پس از ثبت صادر می‌شود؛ قابل ویرایش نیست.',
    'Resmî numara kayıt sırasında üretilir ve düzenlenemez.',
  ],
  'The number is issued only when the record is formally finalized.': [
    'شماره فقط پس از نهایی‌سازی رسمی صادر می‌شود.',
    'Numara yalnızca kayıt resmen kesinleştirildiğinde verilir.',
  ],
  'A task is final when it is done.': ['تسک با انجام‌شدن نهایی می‌شود.', 'Görev tamamlandığında kesinleşir.'],
  'Save series choice': ['ذخیره انتخاب سری', 'Seri seçimini kaydet'],
  'Series choice saved': ['انتخاب سری ذخیره شد', 'Seri seçimi kaydedildi'],
  'Register number': ['ثبت شماره', 'Numarayı kaydet'],
  'Official numbers': ['شماره‌های رسمی', 'Resmî numaralar'],
  'It has a number of every series that you may use.': [
    'از هر سری که اجازهٔ استفاده از آن را دارید شماره‌ای گرفته است.',
    'Kullanabileceğiniz her seriden bir numarası var.',
  ],
  'Not registered yet': ['هنوز ثبت نشده', 'Henüz kaydedilmedi'],
  Subject: ['موضوع', 'Konu'],
  Reason: ['دلیل', 'Neden'],
  'Finalize: fields that wait for their number get it now': [
    'نهایی‌سازی: فیلدهایی که در انتظار شماره‌اند اکنون شماره می‌گیرند',
    'Kesinleştir: numara bekleyen alanlar numaralarını şimdi alır',
  ],
  Correct: ['تصحیح', 'Düzelt'],
  'Create correction': ['ایجاد تصحیح', 'Düzeltme oluştur'],
  'What was registered stays as it is. A copy takes its place, which you can change.': [
    'آنچه ثبت شده همان‌گونه می‌ماند. نسخه‌ای جای آن را می‌گیرد که می‌توانید تغییرش دهید.',
    'Kaydedilen olduğu gibi kalır. Yerini, değiştirebileceğiniz bir kopya alır.',
  ],
  'This was corrected, and stays as it is.': [
    'این مورد تصحیح شده است و همین‌گونه می‌ماند.',
    'Bu düzeltildi ve olduğu gibi kalır.',
  ],
  'Open the correction': ['باز کردن نسخهٔ تصحیح‌شده', 'Düzeltmeyi aç'],
  'Show what this corrects': ['نمایش نسخهٔ پیش از تصحیح', 'Bunun düzelttiğini göster'],
  'You may not use any numbering series. The head of Systems and Procedures can let you.': [
    'اجازهٔ استفاده از هیچ سری شماره‌گذاری را ندارید. مدیر سیستم‌ها و روش‌ها می‌تواند به شما اجازه دهد.',
    'Hiçbir numaralandırma serisini kullanamazsınız. Sistemler ve Prosedürler yöneticisi size izin verebilir.',
  ],
  'The series of this field gives you no numbers now.': [
    'سری این فیلد اکنون به شما شماره‌ای نمی‌دهد.',
    'Bu alanın serisi şu anda size numara vermiyor.',
  ],
})
