import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'Version {0} was saved meanwhile. What you have written is still here. If you save again, it becomes the next version.':
    [
      'در این میان نسخهٔ {0} ذخیره شد. آنچه نوشته‌اید سر جایش است. اگر دوباره ذخیره کنید، نسخهٔ بعدی می‌شود.',
      'Bu arada {0}. sürüm kaydedildi. Yazdıklarınız duruyor. Yeniden kaydederseniz sonraki sürüm olur.',
    ],
  'This quotation has {0} versions. Please write a new one.': [
    'این پیش‌فاکتور {0} نسخه دارد. لطفاً پیش‌فاکتور تازه‌ای بنویسید.',
    'Bu teklifin {0} sürümü var. Lütfen yeni bir teklif yazın.',
  ],
  'No quotation can come to as much as this.': [
    'جمع هیچ پیش‌فاکتوری نمی‌تواند این‌قدر زیاد باشد.',
    'Hiçbir teklif bu kadar tutamaz.',
  ],
  'The discount of “{0}” is more than its price.': [
    'تخفیف «{0}» از قیمت آن بیشتر است.',
    '“{0}” kaleminin indirimi fiyatından fazla.',
  ],
  'The document discount is more than what it comes off.': [
    'تخفیف کل از مبلغ پیش‌فاکتور بیشتر است.',
    'Teklif indirimi tutarın kendisinden fazla.',
  ],
  'The price of “{0}” is another now. What you have written is still here.': [
    'قیمت «{0}» عوض شده است. آنچه نوشته‌اید سر جایش است.',
    '“{0}” fiyatı artık farklı. Yazdıklarınız duruyor.',
  ],
  'The product “{0}” is no longer there.': ['محصول «{0}» دیگر وجود ندارد.', '“{0}” ürünü artık yok.'],
  'Please say why “{0}” has another price or tax than this customer has.': [
    'لطفاً بگویید چرا قیمت یا مالیات «{0}» با قیمت این مشتری فرق دارد.',
    'Lütfen “{0}” kaleminin fiyatının veya vergisinin neden bu müşterininkinden farklı olduğunu yazın.',
  ],
  '“{0}” is not divided into such small parts.': [
    '«{0}» را نمی‌توان به این اندازه خرد فروخت.',
    '“{0}” için miktar bu kadar küçük olamaz.',
  ],
  'The product “{0}” stands there twice.': ['محصول «{0}» دو بار آمده است.', '“{0}” ürünü iki kez yazılmış.'],
  'All products of a bundle have their price in the same currency.': [
    'قیمت همهٔ محصولات یک بسته باید به یک واحد پول باشد.',
    'Bir paketteki ürünlerin hepsinin fiyatı aynı para biriminde olmalı.',
  ],
  'The seller does not use the CRM.': ['فروشنده از مدیریت مشتریان استفاده نمی‌کند.', 'Satıcı CRM kullanmıyor.'],
  'Quotations no longer show one of these item fields. Please open the quotation again.': [
    'یکی از فیلدهای اقلام دیگر در پیش‌فاکتور نمی‌آید. لطفاً پیش‌فاکتور را دوباره باز کنید.',
    'Tekliflerdeki bir alan artık kullanılmıyor. Lütfen teklifi yeniden açın.',
  ],
  'Only a quotation that this customer has accepted can be amended.': [
    'فقط پیش‌فاکتوری را که همین مشتری پذیرفته است می‌توان اصلاح کرد.',
    'Yalnızca bu müşterinin kabul ettiği bir teklifin yerine yenisi yazılabilir.',
  ],
  'The customer has accepted a later quotation in place of this one. Please amend that.': [
    'مشتری پیش‌فاکتور تازه‌تری را به جای این یکی پذیرفته است. لطفاً آن را اصلاح کنید.',
    'Müşteri bunun yerine daha yeni bir teklifi kabul etti. Lütfen onu değiştirin.',
  ],
  'Meanwhile another quotation was accepted in place of the one that this amends. Only a new version can amend that.': [
    'در این میان مشتری پیش‌فاکتور دیگری را پذیرفته است. نسخهٔ تازه‌ای بسازید که آن را اصلاح کند.',
    'Bu arada müşteri başka bir teklifi kabul etti. Lütfen yeni bir sürüm yazın.',
  ],
  'What is amended was invoiced in {0} already. Please keep to that currency.': [
    'پیش‌فاکتور پیشین به {0} فاکتور شده است. لطفاً همان واحد پول را نگه دارید.',
    'Önceki teklif {0} olarak faturalandı. Para birimini değiştirmeyin.',
  ],
})
