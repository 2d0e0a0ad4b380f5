import type { Title } from '#common/crm/foundation/sections.ts'

/** What can be wrong with a file of customers or products, and what its owner can do about that. "{0}" is a part, a row or a number. */
export const sourceIssues = {
  fileType: [
    'Choose a CSV, TSV or unencrypted XLSX file up to 25 MB.',
    'یک فایل CSV، TSV یا XLSX بدون رمز تا ۲۵ مگابایت انتخاب کنید.',
    '25 MB’a kadar CSV, TSV veya şifresiz XLSX dosyası seçin.',
  ],
  quote: [
    'A quoted cell is malformed. Export the spreadsheet as CSV again. Row: {0}',
    'یک خانهٔ داخل گیومه درست نیست. فایل را دوباره به شکل CSV ذخیره کنید. ردیف: {0}',
    'Bir hücredeki tırnak işareti bozuk. Tabloyu yeniden CSV olarak kaydedin. Satır: {0}',
  ],
  columnCount: ['Use at most {0} columns.', 'حداکثر {0} ستون داشته باشید.', 'En çok {0} sütun kullanın.'],
  cellLength: [
    'A cell is too long. Row: {0}',
    'یک خانه بیش از حد بلند است. ردیف: {0}',
    'Bir hücre çok uzun. Satır: {0}',
  ],
  rowCount: [
    'Use at most {0} rows in one file.',
    'در هر فایل حداکثر {0} ردیف داشته باشید.',
    'Bir dosyada en çok {0} satır kullanın.',
  ],
  noRows: [
    'Include a header and at least one row.',
    'فایل باید عنوان ستون‌ها و دست‌کم یک ردیف داشته باشد.',
    'Bir başlık ve en az bir satır ekleyin.',
  ],
  headers: [
    'Use nonempty, unique column headers.',
    'هر ستون باید عنوان داشته باشد و دو ستون عنوان یکسان نداشته باشند.',
    'Her sütunun kendine özgü bir başlığı olmalı.',
  ],
  width: [
    'Every row must have the same number of columns as the header. Row: {0}',
    'هر ردیف باید به تعداد عنوان‌ها ستون داشته باشد. ردیف: {0}',
    'Bir satırdaki sütun sayısı başlıktakinden farklı. Satır: {0}',
  ],
  declaredHeader: [
    'Use the exact declared column names: {0}',
    'دقیقاً همین نام ستون‌ها را به کار ببرید: {0}',
    'Sütun adları tam olarak şöyle olmalı: {0}',
  ],
  notText: [
    'Every source value must be stored as Text; numeric/date/boolean cells cannot be converted safely. Row: {0}',
    'در اکسل، قالب همهٔ خانه‌ها را «متن» کنید و دوباره ذخیره کنید. ردیف: {0}',
    'Tüm hücreler metin olarak kaydedilmiş olmalı. Satır: {0}',
  ],
  archive: [
    'Use a standard, unencrypted XLSX workbook.',
    'یک فایل XLSX معمولی و بدون رمز به کار ببرید.',
    'Şifresiz, normal bir XLSX dosyası kullanın.',
  ],
  damaged: [
    'Workbook content is damaged. Save a new copy before importing.',
    'فایل آسیب دیده است. آن را در اکسل باز کنید و دوباره ذخیره کنید.',
    'Dosya bozuk. Yeniden kaydedip bir daha deneyin.',
  ],
  expands: ['Workbook expands beyond the import size limit.', 'این فایل بیش از حد بزرگ است.', 'Dosya çok büyük.'],
  macro: [
    'Save a copy as a macro-free XLSX workbook before importing.',
    'فایل را بدون ماکرو، به شکل XLSX ذخیره کنید.',
    'Dosyayı makrosuz bir XLSX olarak kaydedin.',
  ],
  external: [
    'External workbook data cannot be imported.',
    'داده‌هایی که بیرون از فایل‌اند وارد نمی‌شوند.',
    'Dosya, başka dosyalardaki verileri kullanıyor; bunlar alınamaz.',
  ],
  sheets: [
    'Choose a workbook with 1–50 uniquely named worksheets.',
    'فایلی با ۱ تا ۵۰ کاربرگ با نام‌های یکتا انتخاب کنید.',
    'Dosyada 1 ile 50 arasında sayfa olmalı, adları da farklı olmalı.',
  ],
  sheet: ['Choose a worksheet.', 'یک کاربرگ انتخاب کنید.', 'Bir sayfa seçin.'],
  rowOrder: [
    'Workbook rows are out of order or repeated.',
    'ترتیب ردیف‌های فایل درست نیست یا ردیفی تکرار شده است.',
    'Dosyadaki satırların sırası bozuk. Yeniden kaydedip bir daha deneyin.',
  ],
  noHeader: [
    'Every populated column needs a header. Row: {0}',
    'هر ستونی که چیزی در آن نوشته شده باید عنوان داشته باشد. ردیف: {0}',
    'Dolu bir sütunun başlığı yok. Satır: {0}',
  ],
  // Why the server has stopped.
  full: [
    'Up to {0} rows can wait for a decision in a workspace. Decide some first, and choose the file again.',
    'حداکثر {0} ردیف می‌تواند در انتظار بررسی باشد. نخست چند ردیف را بررسی کنید و دوباره فایل را انتخاب کنید.',
    'Aynı anda en çok {0} satır bekleyebilir. Önce bekleyenleri tamamlayın, sonra dosyayı yeniden seçin.',
  ],
  stopped: [
    'Whoever has started this may no longer import data.',
    'کسی که این کار را آغاز کرده دیگر اجازهٔ وارد کردن مشتری ندارد.',
    'Bunu başlatan kişinin artık içe aktarma izni yok.',
  ],
  failed: [
    'Something failed here while the file was read. Please choose it again: nothing is there twice.',
    'هنگام خواندن فایل خطایی رخ داد. لطفاً دوباره آن را انتخاب کنید: چیزی دوبار وارد نمی‌شود.',
    'Dosya okunurken bir şey ters gitti. Lütfen yeniden seçin; hiçbir şey iki kez eklenmez.',
  ],
} as const satisfies Record<string, Title>
export type SourceIssue = keyof typeof sourceIssues

/** Thrown by whatever reads such a file. */
export class SourceError extends Error {
  issue: SourceIssue
  about: string | number
  constructor(issue: SourceIssue, about: string | number = '') {
    super(sourceIssues[issue][0].replace('{0}', String(about)))
    this.issue = issue
    this.about = about
  }
}
