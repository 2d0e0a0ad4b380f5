/*
 * Gives the Persian and Turkish wording of the accounting messages, in that order, under the
 * English sentence as key. The refusals in errors.ts use the same English sentences, and that
 * module imports this one so that the texts are registered before a refusal is made. The last two
 * keys, about a login that no longer works, belong to no refusal there.
 */
import { defineCopy } from '#server/core/text/defineCopy.ts'

/**
 * A key has to equal the English message character for character, curly quotes included, so a
 * changed sentence must be changed in both places. The numbered places are filled in order from
 * the arguments of the refusal and must appear in each translation, though they may move within
 * the sentence. For example, `wrongRow(3, 'asOf', 'This is in the future.')` fills {0} with 3, {1}
 * with asOf and {2} with the reason, which reads “Row 3, asOf: This is in the future.”
 */
export const textIn = defineCopy({
  'This connection is deactivated. What is known from it stays, but nothing more comes in.': [
    'این اتصال غیرفعال است. آنچه از آن می‌دانیم می‌ماند، اما چیز تازه‌ای وارد نمی‌شود.',
    'Bu bağlantı kapalı. Gelmiş olanlar kalır, yeni bir şey gelmez.',
  ],
  'Nothing was stored: {0} rows conflict with what this source has said before.': [
    'چیزی ذخیره نشد: {0} ردیف با اطلاعاتی که پیش‌تر آمده نمی‌خواند.',
    'Hiçbir şey kaydedilmedi: {0} satır, daha önce gelenlerle çelişiyor.',
  ],
  'A workspace can bring in {0} rows a day. Please go on tomorrow.': [
    'هر ورکاسپیس در روز {0} ردیف می‌تواند وارد کند. لطفاً فردا ادامه دهید.',
    'Günde en fazla {0} satır eklenebilir. Lütfen yarın devam edin.',
  ],
  'This file can not be read as it is.': ['این فایل خوانده نمی‌شود.', 'Bu dosya okunamıyor.'],
  'Row {0}, {1}: {2}': ['ردیف {0}، {1}: {2}', 'Satır {0}, {1}: {2}'],
  'This company is connected already, as “{0}”.': [
    'این شرکت پیش‌تر با نام «{0}» وصل شده است.',
    'Bu şirket zaten “{0}” adıyla bağlı.',
  ],
  'A workspace can have {0} accounting connections.': [
    'هر ورکاسپیس می‌تواند {0} اتصال حسابداری داشته باشد.',
    'En fazla {0} muhasebe bağlantısı olabilir.',
  ],
  'This account belongs to another customer already: “{0}”.': [
    'این حساب از آنِ مشتری دیگری است: «{0}».',
    'Bu hesap zaten başka bir müşteriye ait: “{0}”.',
  ],
  'This is no account of a customer there.': ['این حساب مشتری نیست.', 'Bu, bir müşteri hesabı değil.'],
  'This stands in no account of this customer. First say on their page which account is theirs.': [
    'این در حساب‌های این مشتری نیست. نخست در صفحهٔ او بگویید کدام حساب از آنِ اوست.',
    'Bu, müşterinin hesaplarında yok. Önce müşterinin sayfasında hangi hesabın ona ait olduğunu seçin.',
  ],
  'A record can have {0} finance references.': [
    'هر پرونده حداکثر {0} فاکتور و پرداخت دارد.',
    'Bir kayda en fazla {0} fatura veya ödeme bağlanabilir.',
  ],
  'This connection takes nothing from programs. Its mode has to be “Authenticated system push”.': [
    'این اتصال از نرم‌افزارها چیزی نمی‌گیرد. روش اتصال باید «ارسال از خود نرم‌افزار» باشد.',
    'Bu bağlantıya programlar veri gönderemez. Bağlantı ayarlarında “Muhasebe programı kendisi gönderir”i seçin.',
  ],
  'First connect this company to Odoo.': ['نخست این شرکت را به Odoo وصل کنید.', 'Önce bu şirketi Odoo’ya bağlayın.'],
  '“{0}” does not let us in any more': ['«{0}» دیگر اجازهٔ ورود نمی‌دهد', '“{0}” hesabına girilemiyor'],
  'No invoices are made or read there until somebody enters what opens it.': [
    'تا کسی اطلاعات ورود را وارد نکند، فاکتوری ساخته یا خوانده نمی‌شود.',
    'Giriş bilgileri yeniden girilene kadar orada fatura oluşturulamaz.',
  ],
})
