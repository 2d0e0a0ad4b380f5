import { QUOTE_READINESS_REASONS } from '#common/crm/commercial/approval/readiness.ts'
import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy(
  Object.fromEntries(
    Object.values(QUOTE_READINESS_REASONS).map(([english, persian, turkish]) => [english, [persian, turkish] as const]),
  ),
)

export const textIn = defineCopy({
  'Nobody is left who can decide this. Ask again once the rules name somebody: {0}': [
    'دیگر کسی نیست که این را تأیید کند. پس از آنکه در قواعد کسی تعیین شد، دوباره درخواست کنید: {0}',
    'Buna karar verebilecek kimse kalmadı. Onay kurallarına biri eklenince yeniden isteyin: {0}',
  ],
  'Nobody is left who can approve quotations. Choose in the rules who decides.': [
    'دیگر کسی نیست که پیش‌فاکتورها را تأیید کند. در قواعد بگویید چه کسی تصمیم می‌گیرد.',
    'Teklifleri onaylayabilecek kimse kalmadı. Onay kurallarında birini seçin.',
  ],
  'Choose who decides.': ['بگویید چه کسی تصمیم می‌گیرد.', 'Kimin karar vereceğini seçin.'],
  'One of the reviewers cannot decide about quotations. Choose somebody else.': [
    'یکی از این افراد نمی‌تواند دربارهٔ پیش‌فاکتورها تصمیم بگیرد. کس دیگری را انتخاب کنید.',
    'Seçtiklerinizden biri teklifleri onaylayamıyor. Başka birini seçin.',
  ],
  'Others are asked to decide this.': ['تصمیم با دیگران است.', 'Bu onay sizden istenmedi.'],
  'Somebody has asked for this approval already.': ['این تأیید پیش‌تر درخواست شده است.', 'Bu onay zaten istenmiş.'],
  'This quotation needs no approval now.': [
    'این پیش‌فاکتور اکنون به تأیید نیاز ندارد.',
    'Bu teklif şu anda onay gerektirmiyor.',
  ],
  'This request is over. The quotation or the rules may have changed.': [
    'این درخواست پایان یافته است. شاید پیش‌فاکتور یا قواعد عوض شده باشد.',
    'Bu talep sona erdi. Teklif veya kurallar değişmiş olabilir.',
  ],
  'A quotation needs an official number, and you may use none of the series for them.': [
    'پیش‌فاکتور شمارهٔ رسمی می‌خواهد و شما اجازهٔ استفاده از هیچ‌یک از سری‌های آن را ندارید.',
    'Resmî numara gerekiyor, ama teklif numarası verme izniniz yok.',
  ],
  'Choose the series of the official number.': ['سری شمارهٔ رسمی را انتخاب کنید.', 'Resmî numaranın serisini seçin.'],
  'Quotations get new versions for {0} working days, and these are over. Please write a new one.': [
    'پیش‌فاکتورها تا {0} روز کاری نسخهٔ تازه می‌گیرند و این مهلت گذشته است. لطفاً پیش‌فاکتور تازه‌ای بنویسید.',
    'Teklifler {0} iş günü boyunca yeni sürüm alır; bu süre doldu. Lütfen yeni bir teklif yazın.',
  ],
  'The price is another now: {0}. Save a new version with the prices of today.': [
    'قیمت عوض شده است: {0}. نسخهٔ تازه‌ای با قیمت‌های امروز ذخیره کنید.',
    'Fiyat bu arada değişti: {0}. Bugünkü fiyatlarla yeni bir sürüm kaydedin.',
  ],
  'The price that was chosen is there no longer: {0}. Save a new version with another one.': [
    'قیمت انتخاب‌شده دیگر نیست: {0}. نسخهٔ تازه‌ای با قیمت دیگری ذخیره کنید.',
    'Seçilen fiyat artık yok: {0}. Başka bir fiyatla yeni bir sürüm kaydedin.',
  ],
  'The status of the quotation does not allow this. Somebody may have changed it.': [
    'وضعیت پیش‌فاکتور این کار را اجازه نمی‌دهد. شاید کسی آن را عوض کرده باشد.',
    'Teklifin durumu buna izin vermiyor. Biri değiştirmiş olabilir.',
  ],
  '“{0}” stands there more than once. Put it together in one item.': [
    '«{0}» بیش از یک بار آمده است. آن را در یک قلم بیاورید.',
    '“{0}” birden çok kez yazılmış. Tek kalemde birleştirin.',
  ],
  'Version {0} was saved meanwhile. Look at that first.': [
    'در این میان نسخهٔ {0} ذخیره شد. ابتدا آن را ببینید.',
    'Bu arada {0}. sürüm kaydedildi. Önce ona bakın.',
  ],
  'You have decided this already.': ['شما پیش‌تر تصمیم گرفته‌اید.', 'Bu konuda zaten karar verdiniz.'],

  Quotation: ['پیش‌فاکتور', 'Teklif'],
  'This is no longer valid: {0}': ['اعتبار این پایان یافته است: {0}', 'Bunun geçerliliği doldu: {0}'],
  'Quotation approval': ['تأیید پیش‌فاکتور', 'Teklif onayı'],
  'This quotation is archived. You can decide once somebody has restored it.': [
    'این پیش‌فاکتور بایگانی شده است. پس از بازگرداندن آن می‌توانید تصمیم بگیرید.',
    'Bu teklif arşivlendi. Biri geri yükledikten sonra karar verebilirsiniz.',
  ],
  '{0} asks you to approve this: {1}': ['{0} تأیید شما را می‌خواهد: {1}', '{0} bunu onaylamanızı istiyor: {1}'],
  '{0} approved this: {1}': ['{0} تأیید کرد: {1}', '{0} bunu onayladı: {1}'],
  '{0} rejected this: {1}': ['{0} رد کرد: {1}', '{0} bunu reddetti: {1}'],
  '{0} took back your request: {1}': ['{0} درخواست شما را پس گرفت: {1}', '{0} talebinizi geri aldı: {1}'],
  'Your request is over, because the quotation or the rules have changed: {0}': [
    'درخواست شما پایان یافت، چون پیش‌فاکتور یا قواعد عوض شد: {0}',
    'Teklif veya kurallar değişti, onayı yeniden istemeniz gerekiyor: {0}',
  ],
})
