import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Upload interrupted. Retrying…': ['آپلود متوقف شد؛ دوباره تلاش می‌کنیم', 'Yükleme kesildi. Yeniden deneniyor…'],
  'Finishing the recording save…': ['در حال ثبت فایل ضبط‌شده…', 'Kayıt tamamlanıyor…'],
  'Keep this tab open until saving finishes.': [
    'تا پایان ذخیره، این تب را باز نگه دارید.',
    'Kaydetme bitene kadar bu sekmeyi açık tutun.',
  ],
  'Uploading meeting recording…': ['در حال آپلود ضبط جلسه…', 'Toplantı kaydı yükleniyor…'],
  '{0} recordings waiting to save': ['{0} ضبط در انتظار ذخیره', 'Kaydedilmeyi bekleyen {0} kayıt'],
  'Meeting recording uploads': ['ذخیره ضبط جلسه', 'Toplantı kaydı yüklemeleri'],
  'Move recording upload status': ['جابه‌جایی وضعیت آپلود ضبط', 'Kayıt yükleme durumunu taşı'],
  'Close recording upload status': ['بستن وضعیت آپلود ضبط', 'Kayıt yükleme durumunu kapat'],
  'Recording upload progress': ['پیشرفت آپلود ضبط', 'Kayıt yükleme ilerlemesi'],
  'Could not download the copy. Keep this tab open and try again.': [
    'دانلود انجام نشد. این تب را باز نگه دارید و دوباره تلاش کنید.',
    'Kopya indirilemedi. Bu sekmeyi açık tutup yeniden deneyin.',
  ],
  'Save a copy': ['دانلود نسخه', 'Bir kopya kaydet'],
  Retry: ['تلاش دوباره', 'Yeniden dene'],
})
