import { defineCopy } from '#server/core/text/defineCopy.ts'

/** What stands on the paper that a customer gets. */
export const textIn = defineCopy({
  Quotation: ['پیش‌فاکتور', 'Teklif'],
  For: ['برای', 'Müşteri'],
  Date: ['تاریخ', 'Tarih'],
  Version: ['نسخه', 'Sürüm'],
  'Valid through': ['معتبر تا', 'Son geçerlilik günü'],
  'Prepared by': ['تهیه‌کننده', 'Hazırlayan'],
  Item: ['شرح', 'Açıklama', 'on paper'],
  Quantity: ['تعداد', 'Miktar'],
  'Unit price': ['قیمت واحد', 'Birim fiyat'],
  Discount: ['تخفیف', 'İndirim'],
  Tax: ['مالیات', 'Vergi'],
  Amount: ['مبلغ', 'Tutar'],
  'Items before discounts': ['اقلام پیش از تخفیف', 'İndirimden önce'],
  Total: ['جمع کل', 'Genel toplam', 'on paper'],
  Terms: ['شرایط', 'Koşullar'],
  'Goods quotation': ['پیش‌فاکتور کالا', 'Mal teklifi'],
  'Service quotation': ['پیش‌فاکتور خدمات', 'Hizmet teklifi'],
  'Item discounts': ['تخفیف اقلام', 'Kalem indirimleri'],
  'Document discount': ['تخفیف کل', 'Teklif indirimi'],
  'Items after discounts': ['اقلام پس از تخفیف', 'İndirimden sonra'],
  'Shipping and extra charges': ['حمل و هزینه‌های اضافی', 'Nakliye ve diğer ücretler'],
  Levy: ['عوارض', 'Harç'],
  Seller: ['فروشنده', 'Satıcı'],
  Yes: ['بله', 'Evet'],
  No: ['خیر', 'Hayır'],
  'Name, date and signature': ['نام، تاریخ و امضا', 'Ad, tarih ve imza'],

  'Example for a template': ['نمونه برای قالب', 'Şablon örneği'],
  'Example customer': ['مشتری نمونه', 'Örnek müşteri'],
  'Example item {0}': ['قلم نمونهٔ {0}', 'Örnek kalem {0}'],
  'A line that says more about it.': ['سطری که بیشتر توضیح می‌دهد.', 'Ürünle ilgili bir açıklama.'],
  'Example delivery': ['حمل نمونه', 'Örnek teslimat'],
  'Example terms, as they stand on a real one.': [
    'شرایط نمونه، همان‌گونه که در پیش‌فاکتور واقعی می‌آید.',
    'Örnek koşullar.',
  ],
  item: ['عدد', 'adet'],

  'Choose a task whose files you may add to.': [
    'تسکی را انتخاب کنید که بتوانید فایلی به آن اضافه کنید.',
    'Dosya ekleyebildiğiniz bir görev seçin.',
  ],
  'This template has not been approved, or is no longer in use.': [
    'این قالب تأیید نشده یا دیگر به کار نمی‌رود.',
    'Bu şablon onaylanmamış ya da artık kullanılmıyor.',
  ],
  'This is no picture that can stand on paper.': [
    'این تصویر برای چاپ مناسب نیست.',
    'Bu görsel kâğıda basılamıyor. Başka bir tane seçin.',
  ],
  'A template has up to {0} page breaks.': [
    'هر قالب حداکثر {0} صفحهٔ تازه دارد.',
    'Bir şablonda en çok {0} sayfa sonu olabilir.',
  ],
})
