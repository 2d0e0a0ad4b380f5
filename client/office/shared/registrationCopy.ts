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
      'Resmî numarayı sunucu üretir ve kilitler. Numaralandırma serilerini yalnızca Sistemler ve Prosedürler yöneticisi oluşturur.',
    ],
  'Configure numbering series': ['تنظیم سری‌های شماره‌گذاری', 'Numaralandırma serilerini yapılandır'],
  'Read-only official registration number': ['شماره رسمی غیرقابل ویرایش', 'Salt okunur resmî kayıt numarası'],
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
  'You may not use any numbering series. The head of Systems and Procedures can let you.': [
    'اجازهٔ استفاده از هیچ سری شماره‌گذاری را ندارید. مدیر سیستم‌ها و روش‌ها می‌تواند به شما اجازه دهد.',
    'Hiçbir numaralandırma serisini kullanamazsınız. Sistemler ve Prosedürler yöneticisi size izin verebilir.',
  ],
  'The series of this field gives you no numbers now.': [
    'سری این فیلد اکنون به شما شماره‌ای نمی‌دهد.',
    'Bu alanın serisi şu anda size numara vermiyor.',
  ],
})
