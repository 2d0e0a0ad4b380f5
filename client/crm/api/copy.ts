/*
 * Holds the wording of the API page in Persian and Turkish and hands out the hook that looks it
 * up. The English sentence in the code is itself the key, so the page stays readable without a
 * separate list of names. Rewording a sentence in the page means changing its key here in the same
 * step, because a key that differs by a single character is another key.
 */
import { defineCopy } from '#client/core/text/defineCopy.ts'

/**
 * Each entry gives Persian first and Turkish second; swapping them would still compile but show
 * the wrong language. The entry for Request adds a third string in English that tells which
 * request is meant, as the word alone is ambiguous. The translations are not literal: "Exact CRM
 * operation" is simply "İşlem" in Turkish, and some sentences tell readers more or less than the
 * English does. Changing the English therefore calls for reading both others, not for assuming
 * that they say the same.
 */
export const { useText } = defineCopy({
  'CRM API and external workflows': ['API و برنامه‌های بیرونی', 'CRM API ve dış programlar'],
  'Use a scoped workspace key and the same current permissions as native CRM. Review each write and keep its original request key.':
    [
      'با کلید API، برنامه‌های دیگر همان چیزی را می‌بینند و تغییر می‌دهند که شما می‌توانید. هر درخواستِ تغییر شناسهٔ خودش را دارد تا دو بار انجام نشود.',
      'Başka programlar, bir çalışma alanı anahtarıyla ve anahtarı oluşturan kişinin izinleriyle CRM’i kullanabilir. Her değişiklikte kendi istek numaranızı (operation_id) gönderin.',
    ],
  'Manage native scoped API keys': ['کلیدهای API', 'API anahtarlarını yönet'],
  'The owner of the workspace makes its API keys.': [
    'کلیدهای API را مالک ورکاسپیس می‌سازد.',
    'API anahtarlarını çalışma alanının sahibi oluşturur.',
  ],
  'Exact CRM operation': ['کار', 'İşlem'],
  'Choose an operation': ['انتخاب کار', 'Bir işlem seçin'],
  'Required scopes': ['دسترسی‌های لازم', 'Gereken izinler'],
  Request: ['درخواست', 'İstek', 'to the API'],
  'Returns only currently permitted original data. External reads also require export permission.': [
    'فقط آنچه را می‌توانید ببینید برمی‌گرداند. برای خواندن از بیرون، اجازهٔ خروجی گرفتن هم لازم است.',
    'Yalnızca anahtarı oluşturan kişinin görebildiği verileri döndürür. Okumak için dışa aktarma izni de gerekir.',
  ],
  'The native service checks the original source, current rights and reviewed version before committing. A repeated write returns neutral receipt metadata.':
    [
      'پیش از ثبت بررسی می‌شود که اجازه دارید و در این میان چیزی تغییر نکرده است. درخواست تکراری دوباره انجام نمی‌شود.',
      'Kaydetmeden önce izinler ve kaydın son hali kontrol edilir. Aynı istek yeniden gelirse ikinci kez kaydedilmez.',
    ],
  'Download operation reference': ['دانلود راهنما', 'Açıklamayı indir'],
  'Operation reference downloaded. It contains no key or customer data.': [
    'راهنما دانلود شد. کلید یا اطلاعات مشتری در آن نیست.',
    'Açıklama indirildi. İçinde anahtar veya müşteri bilgisi yok.',
  ],
  'Events of automations': ['رویدادهای اتوماسیون', 'Otomasyon olayları'],
  'Existing native service and accounting routes': ['راه‌های دیگر برای خدمات و حسابداری', 'Hizmet ve muhasebe'],
  'Original accounting observations': ['اطلاعات حسابداری', 'Muhasebe verileri'],
  'External workflow qualification': ['آزمایش با برنامهٔ بیرونی', 'Dış programlar'],
  'A real application/account contract and an approved source-to-destination workflow are required before live qualification.':
    ['برای آزمایش واقعی، حسابی در آن برنامه و یک گردش کار آماده لازم است.', 'Gerçek bir programla henüz denenmedi.'],
  'Current webhook definitions use the native signing and permission checks. A saved definition does not prove delivery.':
    [
      'وب‌هوک‌ها امضا می‌شوند و فقط چیزی را می‌فرستند که اجازه دارید. ذخیره شدن وب‌هوک به معنای رسیدن پیام نیست.',
      'Webhook’lar imzalı gönderilir. Burada görünmesi, karşı tarafa ulaştığı anlamına gelmez.',
    ],
  'Enabled for current signed events': ['فعال', 'Açık'],
  'Live delivery qualification pending': ['هنوز با برنامه‌ای واقعی آزموده نشده است', 'Henüz denenmedi'],
  'No native CRM webhook is configured.': ['هنوز وب‌هوکی نیست.', 'Henüz CRM webhook’u yok.'],
})
