import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Quick Capture with AI': ['ثبت سریع با هوش مصنوعی', 'Yapay zekâ ile hızlı kayıt'],
  "Describe your task naturally... (e.g., 'Design new landing page by Friday with high priority')": [
    'تسک را به زبان خودتان بنویسید... (مثلاً «طراحی صفحهٔ فرود تا جمعه با اولویت بالا»)',
    'Görevinizi kendi sözlerinizle anlatın... (örn. “Cumaya kadar yeni açılış sayfasını tasarla, yüksek öncelik”)',
  ],
  'Create Task with AI': ['ساخت تسک با هوش مصنوعی', 'Yapay zekâ ile görev oluştur'],
  'Processing...': ['در حال پردازش...', 'İşleniyor...'],
  'Could not understand that task': ['این تسک فهمیده نشد', 'Bu görev anlaşılamadı'],
  'Task Preview:': ['پیش‌نمایش تسک:', 'Görev önizlemesi:'],
  'Title:': ['عنوان:', 'Başlık:'],
  'Description:': ['توضیح:', 'Açıklama:'],
  'Due date:': ['سررسید:', 'Bitiş tarihi:'],
  'Select List:': ['انتخاب لیست:', 'Liste seçin:'],
  'Choose a list...': ['یک لیست انتخاب کنید...', 'Bir liste seçin...'],
  'Choose a list first': ['اول یک لیست انتخاب کنید', 'Önce bir liste seçin'],
  'Create Task': ['ایجاد تسک', 'Görev oluştur'],
  'Could not create task': ['ایجاد تسک انجام نشد', 'Görev oluşturulamadı'],
  'Task created from capture': ['تسک از متن ساخته شد', 'Görev metinden oluşturuldu'],
  'View task': ['مشاهده تسک', 'Görevi görüntüle'],
})
