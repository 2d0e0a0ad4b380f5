import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'A WooCommerce shop tells of its orders here, and you see which customers they come from.': [
    'فروشگاه ووکامرس سفارش‌هایش را اینجا گزارش می‌دهد و می‌بینید از کدام مشتریان است.',
    'Bir WooCommerce mağazası siparişlerini burada bildirir; hangi müşterilerden geldiğini görürsünüz.',
  ],
  'A shop knows its customers by a number.': [
    'فروشگاه مشتریانش را با یک شماره می‌شناسد.',
    'Mağaza müşterilerini bir numarayla tanır.',
  ],
  'Accept authenticated order observations': [
    'پذیرش گزارش‌های تأییدشدهٔ سفارش',
    'Kimliği doğrulanmış sipariş bildirimlerini kabul et',
  ],
  'Accepting observations': ['گزارش‌ها پذیرفته می‌شوند', 'Bildirimler kabul ediliyor'],
  'Associate an original store buyer': ['پیوند خریدار فروشگاه با مشتری', 'Mağaza alıcısını müşteriyle ilişkilendir'],
  'Connect a shop': ['اتصال فروشگاه', 'Mağaza bağla'],
  'Connection label': ['نام اتصال', 'Bağlantı adı'],
  'Currency major unit': ['واحد اصلی ارز', 'Para biriminin ana birimi'],
  'Customer association needs review': ['ارتباط با مشتری نیازمند بازبینی است', 'Müşteri ilişkisi incelenmeli'],
  'Enter it in the shop under WooCommerce → Settings → Advanced → Webhooks, once for “Order created” and once for “Order updated”.':
    [
      'آن را در فروشگاه، در «WooCommerce → Settings → Advanced → Webhooks»، یک بار برای «Order created» و یک بار برای «Order updated» وارد کنید.',
      'Bunu mağazada WooCommerce → Ayarlar → Gelişmiş → Webhook’lar altında, bir kez “Order created”, bir kez “Order updated” için girin.',
    ],
  'Enter the address of the shop, such as https://shop.example.com.': [
    'نشانی فروشگاه را وارد کنید، مانند https://shop.example.com.',
    'Mağazanın adresini girin, örneğin https://shop.example.com.',
  ],
  'Enter the same in the shop, where you add a webhook for orders.': [
    'همین را در فروشگاه، جایی که وب‌هوک سفارش‌ها را می‌سازید، وارد کنید.',
    'Aynısını mağazada, siparişler için webhook eklediğiniz yere girin.',
  ],
  'Exact registered store customer ID': ['شناسهٔ دقیق مشتری در فروشگاه', 'Mağazadaki kayıtlı müşteri numarası'],
  'Existing native customer': ['مشتری موجود', 'Mevcut müşteri'],
  'Gateway reference source': ['درگاه مرجع پرداخت', 'Ödeme referansının kaynağı'],
  'Guest ID zero is never automatically associated. Existing associations require their original revision.': [
    'شناسهٔ صفرِ مهمان هرگز خودکار پیوند نمی‌خورد. تغییر پیوند موجود به نسخهٔ کنونی آن نیاز دارد.',
    'Sıfır numaralı misafir hiçbir zaman kendiliğinden ilişkilendirilmez. Var olan bir ilişki yalnızca güncel haliyle değiştirilir.',
  ],
  'Leave it empty to keep the present one.': [
    'برای نگه داشتن کلید فعلی خالی بگذارید.',
    'Geçerli anahtar kalsın diye boş bırakın.',
  ],
  'Native payment and invoice connections': ['اتصال‌های پرداخت و فاکتور', 'Ödeme ve fatura bağlantıları'],
  'Native signed webhook endpoint': ['نشانی وب‌هوک امضاشده', 'İmzalı webhook adresi'],
  'No original order observations yet.': ['هنوز سفارشی گزارش نشده است.', 'Henüz bildirilen sipariş yok.'],
  'No shop is connected yet': ['هنوز فروشگاهی متصل نیست', 'Henüz bağlı mağaza yok'],
  'Ordered without an account': ['سفارش بدون حساب کاربری', 'Hesapsız sipariş'],
  'Original HTTPS store origin': ['نشانی HTTPS فروشگاه', 'Mağazanın HTTPS adresi'],
  'Original connection': ['اتصال', 'Bağlantı'],
  'Original source amount unit': ['واحد مبلغ‌های فروشگاه', 'Mağazadaki tutarların birimi'],
  Orders: ['سفارش‌ها', 'Siparişler'],
  'Private webhook secret, at least 32 characters': [
    'رمز خصوصی وب‌هوک، دست‌کم ۳۲ نویسه',
    'Özel webhook parolası, en az 32 karakter',
  ],
  'Real provider qualification still required': [
    'هنوز با فروشگاه واقعی آزموده نشده است',
    'Gerçek bir mağazayla henüz denenmedi',
  ],
  'Review and edit': ['بازبینی و ویرایش', 'İncele ve düzenle'],
  'Reviewed WooCommerce connection': ['اتصال بازبینی‌شدهٔ ووکامرس', 'İncelenmiş WooCommerce bağlantısı'],
  Rial: ['ریال', 'Riyal'],
  'Store payment claims require native Accounting reconciliation.': [
    'ادعای پرداخت فروشگاه باید در حسابداری تطبیق داده شود.',
    'Mağazanın ödeme bildirimi muhasebede doğrulanmalıdır.',
  ],
  Toman: ['تومان', 'Toman'],
  'Whoever configures the CRM can connect one.': [
    'کسی که مدیریت مشتریان را پیکربندی می‌کند می‌تواند یکی متصل کند.',
    'CRM’i yapılandıran kişi bir mağaza bağlayabilir.',
  ],
  'WooCommerce order references are read only. Payment references connect to original Accounting observations; store “paid” status does not establish collected cash.':
    [
      'سفارش‌های ووکامرس فقط خواندنی‌اند. مرجع‌های پرداخت به داده‌های حسابداری وصل می‌شوند؛ وضعیت «پرداخت‌شده» در فروشگاه به معنی دریافت پول نیست.',
      'WooCommerce siparişleri salt okunurdur. Ödeme referansları muhasebe kayıtlarına bağlanır; mağazadaki “ödendi” durumu paranın alındığını göstermez.',
    ],
})
